// Brings files of the user's cloud drive up to date. There is no such drive here: what it would be asked for is
// recorded, and whoever plays the drive may change the files.
#pragma once

#include <functional>
#include <string>
#include <vector>

class JAxSyncorUtil
{
public:
    using Files = std::vector<std::wstring>; // whole paths

    static void SyncFiles(const Files& files);

    static bool IsOnDrive(const std::wstring& file);
    static void SetDrive(std::wstring folder, std::function<void(const Files&)> answer = {}); // empty: there is none
    static std::vector<Files> TakeRequests(); // those since the last call
};
