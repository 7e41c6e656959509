// The style library of the application: a drafting standard with all that it names, and a text style beside it. Its
// files live as long as the application, so that each scenario starts with a fresh one.
#pragma once

#include <filesystem>

class ZOxSceneDoc;

class StyleLibrary
{
public:
    StyleLibrary();
    StyleLibrary(const StyleLibrary&) = delete;
    StyleLibrary& operator=(const StyleLibrary&) = delete;
    ~StyleLibrary();

    static void GiveStandard(ZOxSceneDoc& drawing); // a copy of the standard, which becomes the active one

private:
    std::filesystem::path m_folder;
};
