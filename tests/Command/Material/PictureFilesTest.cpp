// The picture of an appearance goes with the file that names it.
#include "Bench.h"
#include "KU/MaterialStyle.h"
#include "KU/TavrineLib.h"
#include "KU/TavrineUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/DisplayMesh.h"

#include <gtest/gtest.h>

namespace {
namespace fs = std::filesystem;

// Checks that a picture named by an appearance is still found after it has moved together with the
// file that holds the appearance. Each test writes its file, renames it and surface.png into the
// folder moved, and reads the file from there. The picture's path, taken from the first texture of
// the appearance, must then be the new one. An appearance without textures gives an empty path,
// which can't match.
std::wstring GetPicture(const KUxTavrineAssetPtr& appearance)
{
    const std::vector<KUxTavrineAssetPtr> textures = KUxTavrineTextureUtil::GetTextures(appearance);
    return textures.empty() ? std::wstring() : KUxTavrineTextureUtil::GetFile(textures.front());
}

// The top of the box becomes red, and red gets a picture.
const std::vector<std::string> kPaint = {"command ID_APPEARANCE_BROWSER",
                                         "click at 2 1.5 2",
                                         "choose IDC_LIBRARY_ASSETS Red",
                                         "answer Edit...",
                                         "choose right IDC_DOCUMENT_ASSETS Red",
                                         "answer file surface.png",
                                         "push IDC_ASSET_CHOOSE_PICTURE",
                                         "push IDOK",
                                         "key Esc"};

class PictureFiles : public testing::Test
{
protected:
    PictureFiles()
    {
        // A run that broke off may have left the folder with files in it. A missing folder is no
        // error for remove_all.
        fs::remove_all(m_moved);
        fs::create_directory(m_moved);
        bench.Play({"part", "box 0 0 0  4 3 2", "view iso", "picture surface.png"});
    }
    ~PictureFiles() override { fs::remove_all(m_moved); }

    // Renaming leaves nothing at the old place, so a path that still leads there doesn't pass as
    // the new one.
    void Move(const char* file) { fs::rename(file, m_moved / file); }
    static std::wstring GetPictureOfRed() // in the document in front
    {
        // A style that isn't found gives an empty path, so the comparison fails instead of a null
        // being followed.
        const auto red = TQuRefCast<ZOxRenderingStyle>(KUxStylesManager::FindStyle(
            KAxDocUtil::GetActiveDocument()->GetTQuDb(), {KUxStylesManager::c_RenderingCollection, L"Red"}));
        return red ? GetPicture(red->GetAsset()) : std::wstring();
    }
    // Paths are compared as text, so this one is made absolute and normal first.
    std::wstring GetMovedPicture() const { return FromPath(fs::absolute(m_moved / "surface.png").lexically_normal()); }

    Bench bench;

private:
    const fs::path m_moved = "moved";
};

TEST_F(PictureFiles, ADocumentFindsItInItsNewFolder)
{
    bench.Play(kPaint);
    // The document is closed before its file moves, so that opening it reads the path anew.
    bench.Play({"save pictured.qpk", "close"});
    Move("pictured.qpk");
    Move("surface.png");
    bench.Play({"open moved/pictured.qpk"});
    EXPECT_EQ(GetPictureOfRed(), GetMovedPicture());

    // An assembly that doesn't load the part shows it too.
    const std::shared_ptr<const KYxDisplayMesh> mesh = KYxDisplayMesh::ReadFrom(L"moved/pictured.qpk");
    ASSERT_TRUE(mesh);
    // The mesh has looks for other faces too, so one with the moved picture is enough.
    EXPECT_TRUE(std::ranges::any_of(
        mesh->looks, [&](const KYxLook& look) { return GetPicture(look.appearance) == GetMovedPicture(); }));
}

TEST_F(PictureFiles, SoDoesATranscript)
{
    bench.Play({"record pictured.transcript"});
    bench.Play(kPaint);
    bench.Play({"record"});
    Move("pictured.transcript");
    Move("surface.png");
    // Recording began after the box was made, so the replay needs an equal one: its click at 2 1.5
    // 2 must hit the middle of a 4 by 3 top at height 2.
    bench.Play({"part", "box 0 0 0  4 3 2", "replay moved/pictured.transcript"});
    EXPECT_EQ(GetPictureOfRed(), GetMovedPicture());
}

TEST_F(PictureFiles, SoDoesALibrary)
{
    KUxTavrineLibManager& libraries = KUxTavrineLibManager::GetTavrineLibManager();
    KUxTavrineLib* library = libraries.CreateTavrineLib(L"pictured.mrvqlib", L"pictured");
    ASSERT_TRUE(library);
    const KUxTavrineAssetPtr painted = KUxTavrineUtil::MakeAppearance(L"Painted", {1, 0, 0, 1});
    // The library is given the full path of the old place, which no longer holds the picture when
    // the library is loaded again.
    KUxTavrineTextureUtil::SetFile(painted, FromPath(fs::absolute("surface.png")));
    library->AddAssetToLibrary(painted);
    ASSERT_TRUE(libraries.CommitLibrary(*library).IsOk());
    // The pointer isn't used again until the load below sets it anew.
    libraries.RemoveTavrineLib(*library);
    Move("pictured.mrvqlib");
    Move("surface.png");
    library = libraries.LoadTavrineLibByPath(L"moved/pictured.mrvqlib");
    ASSERT_TRUE(library);
    EXPECT_EQ(GetPicture(library->InstantiateAsset(KUxStylesManager::c_RenderingCollection, L"Painted")),
              GetMovedPicture());
    // The manager is shared by the whole process, so the library is taken out again for the tests
    // that follow.
    libraries.RemoveTavrineLib(*library);
}
} // namespace
