// From which templates new components begin: only what every user has can be chosen.
#include "Control/DocumentSettings/MakeComponents/Resources.h"
#include "Control/DocumentSettings/MakeComponentsOptionDlg.h"
#include "Hands.h"
#include "JAx/Util.h"
#include "LoadedLibrary.h"
#include "Util/DialogUtil.h"
#include "Workbench.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Assembly/BOMSettings.h"
#include "tqu/Unrecorded.h"

#include <filesystem>

namespace {
namespace fs = std::filesystem;

// Gives each test a folder of templates of its own: two parts, one of them in a subfolder, one
// sheet metal part and two assemblies. Elsewhere.qpk lies beside that folder, not in it, to be
// refused.
class MakeComponents : public Workbench
{
protected:
    MakeComponents()
    {
        const fs::path given = fs::path(JAxUtil::GetCompatibilitySupportPathName()) / "Templates";
        fs::create_directories(folder / "templates" / "Machined");
        fs::copy(given / "Standard.qpk", folder / "templates" / "Plate.qpk");
        fs::copy(given / "Standard.qpk", folder / "templates" / "Machined" / "Block.qpk");
        fs::copy(given / "Standard.qpk", folder / "Elsewhere.qpk");
        fs::copy(given / "Sheet Metal.qpk", folder / "templates" / "Sheet.qpk");
        fs::copy(given / "Standard.qmb", folder / "templates" / "Frame.qmb");
        KAxUtil::GetPreferences()->GetFilePreferences()->SetTemplateDir((folder / "templates").wstring());

        // This assembly is made here rather than copied, because it needs a structure that can be
        // told apart when the dialog takes it over.
        ZOxSceneDoc* const bought = app.NewDocument(QOxDocument::AssemblyDocument);
        {
            const TQuUnrecorded unrecorded;
            KYxAssembly::Create(bought->GetTQuDb());
            TQuNew<KYxBOMSettings>(bought->GetTQuDb().MainSegment())->SetStructure(3);
        }
        EXPECT_TRUE(bought->Save((folder / "templates" / "Purchased.qmb").wstring()).IsOk());
    }
    // The folder has a fixed name, and fs::copy throws where a file already exists, so what one
    // test leaves behind would stop the next.
    ~MakeComponents() override { fs::remove_all(folder); }

    static CComboBox& List(const CWnd& dialog, int id) { return dynamic_cast<CComboBox&>(*dialog.GetDlgItem(id)); }
    static CString Chosen(const CWnd& dialog, int id) { return QVxDialogUtil::GetCurSelString(List(dialog, id)); }
    static void Push(const CWnd& dialog, int id) { Click(*dialog.GetDlgItem(id), {5, 5}); }

    const LoadedLibrary library;
    const fs::path folder = fs::temp_directory_path() / "make-components-templates";
    MakeComponentsOptions options;
};
} // namespace

TEST_F(MakeComponents, BeginFromTemplatesOfTheirKind)
{
    // The options name a sheet metal file as the template for parts. The dialog has to fall back
    // to Plate.qpk there, while the same file is right in the list for sheet metal.
    options.parts.fileTemplate = L"Sheet.qpk"; // which has become sheet metal since
    // DoModal returns only when the dialog closes, so what happens inside has to be arranged
    // before it is called.
    const ModalActions actions({[&](CWnd& dialog) {
        EXPECT_EQ(Chosen(dialog, IDC_MAKE_PART_TEMPLATE), L"Plate.qpk");
        EXPECT_EQ(Chosen(dialog, IDC_MAKE_SHEET_METAL_TEMPLATE), L"Sheet.qpk");

        // A template brings its structure.
        List(dialog, IDC_MAKE_ASSEMBLY_TEMPLATE).SetFocus();
        Press({VK_DOWN});
        EXPECT_EQ(Chosen(dialog, IDC_MAKE_ASSEMBLY_TEMPLATE), L"Purchased.qmb");
        EXPECT_EQ(List(dialog, IDC_MAKE_ASSEMBLY_STRUCTURE).GetCurSel(), 3);

        const int count = List(dialog, IDC_MAKE_PART_TEMPLATE).GetCount();
        for (const char* refused : {"Elsewhere.qpk", "templates/Sheet.qpk"}) {
            // Answers are queued before the button is pushed: first the file to browse to, then
            // the OK for the message that refuses it. One file lies outside the folder, the other
            // is of the wrong kind, and neither changes the choice.
            GiveAnswer((folder / refused).wstring());
            GiveAnswer(L"OK");
            Push(dialog, IDC_MAKE_PART_BROWSE_TEMPLATE);
            EXPECT_EQ(Chosen(dialog, IDC_MAKE_PART_TEMPLATE), L"Plate.qpk");
        }
        for (const char* chosen :
             {"templates/Machined/Block.qpk", "templates/Plate.qpk", "templates/Machined/Block.qpk"}) {
            GiveAnswer((folder / chosen).wstring());
            Push(dialog, IDC_MAKE_PART_BROWSE_TEMPLATE);
        }
        // Three files were chosen, but Plate.qpk was listed already and Block.qpk counts once, so
        // the list grows by one.
        EXPECT_EQ(List(dialog, IDC_MAKE_PART_TEMPLATE).GetCount(), count + 1);
        Push(dialog, IDOK);
    }});
    EXPECT_EQ(QVxMakeComponentsOptionDlg(part, options, frame).DoModal(), IDOK);
    // What is kept is the path relative to the template folder, with a forward slash.
    EXPECT_EQ(options.parts.fileTemplate, L"Machined/Block.qpk");
    EXPECT_EQ(options.sheetMetalTemplate, L"Sheet.qpk");
    EXPECT_EQ(options.assembly.fileTemplate, L"Purchased.qmb");
    EXPECT_EQ(options.assembly.structure, 3);
}
