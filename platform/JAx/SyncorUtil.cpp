#include "JAx/SyncorUtil.h"

#include <utility>

namespace {
struct
{
    std::wstring folder;
    std::function<void(const JAxSyncorUtil::Files&)> answer;
    std::vector<JAxSyncorUtil::Files> requests;
} s_drive;
} // namespace

void JAxSyncorUtil::SyncFiles(const Files& files)
{
    s_drive.requests.push_back(files);
    if (s_drive.answer)
        s_drive.answer(files);
}

bool JAxSyncorUtil::IsOnDrive(const std::wstring& file)
{
    return !s_drive.folder.empty() && file.starts_with(s_drive.folder + L'/');
}

void JAxSyncorUtil::SetDrive(std::wstring folder, std::function<void(const Files&)> answer)
{
    s_drive.folder = std::move(folder);
    s_drive.answer = std::move(answer);
}

std::vector<JAxSyncorUtil::Files> JAxSyncorUtil::TakeRequests()
{
    return std::exchange(s_drive.requests, {});
}
