// Folders are chosen in a tree of the computer, or from the project's locations.
#include "Control/Picker/BrowseFolderDlg.h"
#include "Control/Picker/Resources.h"
#include "Hands.h"
#include "LoadedLibrary.h"
#include "Workbench.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

namespace {

// These tests run the folder dialog over a small folder tree of their own below the temporary
// directory. A test queues functions in ModalActions, and they work the controls while Browse
// holds the program in its modal loop. Afterwards it compares the result code and GetPath with the
// folders made here.
class BrowseFolder : public Workbench
{
protected:
    BrowseFolder()
    {
        // Folders left by an earlier test are no error for create_directories, so each test may
        // run this again.
        std::filesystem::create_directories(root / "parts" / "plates");
        std::filesystem::create_directories(root / "drawings");
    }

    // The cast to a reference throws if the control with this id is no tree, so a changed dialog
    // template shows up at once.
    static CTreeCtrl& Tree(CWnd& window, int id) { return dynamic_cast<CTreeCtrl&>(*window.GetDlgItem(id)); }

    LoadedLibrary library;
    // Paths are compared as text below, so links in the temporary directory are resolved
    // beforehand.
    std::filesystem::path root = std::filesystem::canonical(std::filesystem::temp_directory_path()) / "browse";
};

TEST_F(BrowseFolder, BothTreesFollowEachOther)
{
    KAxUtil::GetPreferences()->GetProjectPreferences()->SetLocations({(root / "parts").wstring()});
    QVxBrowseFolderDlg dialog(frame);
    CString shown, marked;
    // The actions must be set up before Browse, which returns only after the dialog has closed.
    const ModalActions actions({[&](CWnd& window) {
        CTreeCtrl& locations = Tree(window, 200);
        locations.SelectItem(locations.GetChildItem(locations.GetRootItem()));
        window.GetDlgItemText(102, shown);
        // The same dialog is already open here, so a nested call returns Busy and opens no second
        // window.
        EXPECT_EQ(dialog.Browse(), QVxBrowseFolderDlg::Busy);
        CTreeCtrl& folders = Tree(window, 201);
        // GetChildItem gives null for an item without inserted children, so the folder is expanded
        // before its child is asked for.
        folders.Expand(folders.GetSelectedItem(), TVE_EXPAND);
        folders.SelectItem(folders.GetChildItem(folders.GetSelectedItem()));
        marked = locations.GetItemText(locations.GetSelectedItem());
        Press({VK_RETURN});
    }});
    EXPECT_EQ(dialog.Browse(), QVxBrowseFolderDlg::Chosen);
    EXPECT_EQ(shown, (root / "parts").wstring());
    EXPECT_EQ(marked, L"parts") << "the folder lies in it";
    EXPECT_EQ(dialog.GetPath(), (root / "parts" / "plates").wstring());

    GiveAnswer(L"Cancel");
    EXPECT_EQ(dialog.Browse(), QVxBrowseFolderDlg::Cancelled);
    EXPECT_EQ(dialog.GetPath(), (root / "parts" / "plates").wstring());
}

TEST_F(BrowseFolder, TypedFolderMustExist)
{
    QVxBrowseFolderDlg dialog(frame);
    // The inner function keeps a copy of the name, because it runs long after the argument of type
    // has gone.
    const auto type = [](const std::wstring& name) {
        return [name](CWnd& window) {
            window.SetDlgItemText(IDC_FOLDER_NAME, name);
            Press({VK_RETURN});
        };
    };
    // The first Browse uses three of these: the missing folder, Enter for the message about it,
    // and the root in the dialog that stayed open. The fourth serves the second Browse.
    const ModalActions actions({type((root / "missing").wstring()), [](CWnd&) { Press({VK_RETURN}); }, // it isn't there
                                type(root.wstring() + L"/"), type(L"parts")});
    EXPECT_EQ(dialog.Browse(), QVxBrowseFolderDlg::Chosen);
    // The slash typed at the end isn't part of the result.
    EXPECT_EQ(dialog.GetPath(), root.wstring());
    EXPECT_EQ(dialog.Browse(), QVxBrowseFolderDlg::Chosen);
    EXPECT_EQ(dialog.GetPath(), (root / "parts").wstring()) << "below the selected one";
}
} // namespace
