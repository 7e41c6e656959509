// Writes what a model is made of into text files, for developers. Each operation answers where it wrote: to the file
// that was asked for, or without one to a file of its own choice in the user's temporary folder. The path stays empty
// when that fails.
#pragma once

#include "Vy-Qoj/Entity.h"

#include <map>
#include <string>
#include <vector>

class KYxComponent;
class KYxPart;

class KYxUtil
{
public:
    using BodyMap = std::map<std::wstring, std::vector<VYxBODY>>; // by the name of their part

    static std::wstring GetDebugFile(); // the usual one
    static void DebugEntity(const VYxENTITY& entity, const std::wstring& file, std::wstring& written, bool append);
    static void DebugBody(const VYxENTITY& entity, const std::wstring& file, std::wstring& written, bool append);
    static void DebugSurface(const VYxFACE& face, const std::wstring& file, std::wstring& written, bool append);
    static void DebugPart(const KYxPart& part, const std::wstring& file, std::wstring& written, bool append);
    static void DebugPartition(const KYxComponent& component, const std::wstring& file, std::wstring& written,
                               bool append); // the steps of its history
    static void DebugNames(const std::vector<VYxBODY>& bodies, const std::wstring& file, std::wstring& written);
    static void DebugModifiers(const KYxPart& part, const std::wstring& file, std::wstring& written);
    static void DebugFeatureFaces(const KYxPart& part, const std::wstring& file, std::wstring& written);
    static void SaveBodies(const std::vector<VYxBODY>& bodies, const std::wstring& file, std::wstring& written);
    // True when no body has a fault. The report tells the counts as they are given.
    static bool BodySanityCheck(const BodyMap& bodies, const std::wstring& file, std::wstring& written, bool append,
                                int solids, int surfaces, int others);
};
