// The style library of the application: a drafting standard with all that it names, a text style beside it, and what
// lights views; and its material library. What the user saves there stays in his folder; scenarios start with fresh
// files.
#pragma once

#include <filesystem>

class ZOxSceneDoc;

class StyleLibrary
{
public:
    explicit StyleLibrary(std::filesystem::path folder); // empty: the files live as long as the application
    StyleLibrary(const StyleLibrary&) = delete;
    StyleLibrary& operator=(const StyleLibrary&) = delete;
    ~StyleLibrary();

    // A new document gets a copy of a style, which becomes the active one.
    static void GiveStandard(ZOxSceneDoc& document);
    static void GiveLights(ZOxSceneDoc& partOrAssembly);
    static void GiveMaterial(ZOxSceneDoc& part);

private:
    std::filesystem::path m_folder;
    bool m_isTemporary;
};
