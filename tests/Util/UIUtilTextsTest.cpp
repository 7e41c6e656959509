#include "JAx/Util.h"
#include "LoadedLibrary.h"
#include "MFC/ComboBox.h"
#include "QiKy/FlatPatternUtil.h"
#include "Util/Resources.h"
#include "Util/UIUtil.h"
#include "Windows/Question.h"
#include "Workbench.h"
#include "ZOSrv/AppletManager.h"
#include "ky/Part/Part.h"
#include "ky/Part/SolidFeature.h"
#include "ky/Sketch/PlanarSketch.h"

namespace {

class Texts : public Workbench
{
protected:
    Texts() { combo.Create(WS_CHILD | CBS_DROPDOWNLIST, {0, 0, 100, 100}, frame, 1); }

    // The texts that were shown since the last call.
    static std::vector<std::wstring> Shown()
    {
        std::vector<std::wstring> texts;
        for (const Question& question : TakeQuestions())
            texts.push_back(question.text);
        return texts;
    }
    static std::wstring Text(uint32_t message) { return JAxUtil::LoadJAxMessage(message); }

    LoadedLibrary library;
    CComboBox combo;
};

// Answers in place of the module for flat patterns. It can be found under its interface id as long
// as the object lives, so its scope decides whether the module seems to be there.
class FlatPatterns : public QOxFlatPatternUtil, public TQuStaticInterface
{
public:
    FlatPatterns() : TQuStaticInterface(JAxGuidForQOxFlatPatternUtil) {}
    bool IsEditingFlatPattern(const ZOxSceneDoc*) const override { return isEditing; }
    bool IsShowingFlatPattern(const ZOxSceneDoc*) const override { return isShowing; }

    bool isEditing = false;
    bool isShowing = true;
};

TEST_F(Texts, FillComboBoxes)
{
    // Returns the index of the new entry; the last argument becomes its item data.
    EXPECT_EQ(QVxUIUtil::LoadAString(combo, MSG_BOM_CAPTION, 7), 0);
    EXPECT_EQ(combo.GetItemData(0), 7u);

    // Joins the item data of the entries. Each is a single digit, so the text shows their order.
    const auto codes = [&] {
        std::string text;
        for (int i = 0; i < combo.GetCount(); ++i)
            text += std::to_string(combo.GetItemData(i));
        return text;
    };
    QVxUIUtil::FillLinearUnitsList(combo, true);
    // The additional unit has code 8 but stands after 2. The entry added above is gone, so filling
    // starts with an empty box.
    EXPECT_EQ(codes(), "012834567");
    QVxUIUtil::FillLinearUnitsList(combo, false);
    EXPECT_EQ(codes(), "01234567");
    CString inch;
    combo.GetLBText(3, inch);
    EXPECT_EQ(inch, L"inch");
}

TEST_F(Texts, AskAboutBillsOfMaterials)
{
    // Enter takes the default button.
    SetModalTurn([](HWND) {
        // Runs while a message box is open, so the result shows which button is the default.
        Input::KeyDown(VK_RETURN);
        Input::KeyUp(VK_RETURN);
        return true;
    });
    // The last value is no known kind: it gives 0 and shows nothing, hence seven texts for eight
    // calls.
    const int answers[] = {IDOK, IDOK, IDNO, IDOK, IDOK, IDNO, IDYES, 0};
    for (int kind = 0; kind < 8; ++kind)
        EXPECT_EQ(QVxUIUtil::DoBOMErrorMessageBox(QVxUIUtil::eBOMErrorMessageBox(kind), frame), answers[kind]) << kind;
    // The prompts below get queued answers again and not key presses.
    SetModalTurn({});
    EXPECT_EQ(Shown().size(), 7u);

    for (int kind = 0; kind < 13; ++kind) {
        // Kinds 11 and 12 are questions with a "Yes" button, the others have just "OK".
        GiveAnswer(kind == 11 || kind == 12 ? L"Yes" : L"OK");
        EXPECT_NE(QVxUIUtil::DoBOMErrorPrompt(QVxUIUtil::eBOMErrorPrompt(kind)), 0) << kind;
    }
    EXPECT_EQ(QVxUIUtil::DoBOMErrorPrompt(QVxUIUtil::eBOMErrorPrompt(13)), 0);
    // A message missing from the resources would show up as its key, which begins with "qi_".
    for (const std::wstring& text : Shown())
        EXPECT_FALSE(text.starts_with(L"qi_")) << "a key without a text";
}

TEST_F(Texts, WarnOnceWhenAFlatPatternIsEdited)
{
    const TQuRef<KYxPart> model = KYxPart::Create(part->GetTQuDb());
    const KYxSolidFeature::Definition box{.dimensions = {L"1 cm", L"1 cm", L"1 cm"}};
    // Counts the messages of one call. When none appears the queued "OK" is left over, and the
    // reset removes it before the next count.
    const auto warnings = [&] {
        GiveAnswer(L"OK");
        QVxUIUtil::GiveVKLFlatPatternWarning(part);
        const size_t count = Shown().size();
        ResetQuestions();
        return count;
    };
    const TQuRef<KYxPlanarSketch> sketch = model->NewFeature<KYxPlanarSketch>(L"Sketch");
    {
        // Lives in this block alone, so the check after it runs without the service.
        const FlatPatterns flatPatterns;
        EXPECT_EQ(warnings(), 0u) << "there is only a sketch";
    }
    // The sketch has to go, because the warning is given just while the box is the single feature.
    TQuRefDeleteTarget(sketch);
    ASSERT_TRUE(KYxSolidFeature::Create(model, box).IsOk());
    EXPECT_EQ(warnings(), 0u) << "without the module for flat patterns";

    FlatPatterns flatPatterns;
    EXPECT_EQ(warnings(), 1u);
    // Without a document nothing happens; no answer is queued here that a message could take.
    QVxUIUtil::GiveVKLFlatPatternWarning(nullptr);
    {
        // While prompts are disabled the warning is left out, and they come back at the end of the
        // block.
        const JAxScopedPrompterDisabler quiet;
        EXPECT_EQ(warnings(), 0u);
    }
    flatPatterns.isShowing = false;
    EXPECT_EQ(warnings(), 0u);
    flatPatterns.isShowing = true;
    ASSERT_TRUE(KYxSolidFeature::Create(model, box).IsOk());
    EXPECT_EQ(warnings(), 0u) << "there is a second feature";
}

TEST_F(Texts, AskForDrawingsThatExist)
{
    const std::string existing = testing::TempDir() + "drawing.kdr";
    // Puts a real file at this path, as the prompt accepts nothing that doesn't exist.
    part->Save(std::filesystem::path(existing).wstring());
    ZOxAppletManager* translators = ZOxAppletManager::GetAppletManager();
    // Registered before the drawings on purpose: the filter checked below still lists the drawings
    // first.
    translators->AddTranslator({L"Exchange (*.zfq)", L".zfq"});
    translators->AddTranslator({L"Drawings (*.kdr)", L".kdr"});
    CString name = L"start.kdr";

    GiveAnswer(L"/missing/drawing");
    GiveAnswer(L"OK"); // there is no such file
    // Without the ending, which the function has to add before it looks for the file.
    GiveAnswer(std::filesystem::path(existing).replace_extension().wstring());
    EXPECT_EQ(QVxUIUtil::DoPromptKDRFileName(name, 0, KAxUtilTypes::OpenFile), 1);
    EXPECT_EQ(name, std::filesystem::path(existing).wstring()) << "with the default extension";
    // The first text is that of the file prompt, which is its filter.
    EXPECT_EQ(Shown().at(0), L"Drawings (*.kdr)|*.kdr|Exchange (*.zfq)|*.zfq|");

    translators->RemoveTranslators();
    GiveAnswer(L"Cancel");
    EXPECT_EQ(QVxUIUtil::DoPromptKDRFileName(name, 0, KAxUtilTypes::OpenFile), 0);
    std::filesystem::remove(existing);
}

TEST_F(Texts, SaveADocumentBeforeItsFirstDrawingView)
{
    const std::wstring path = std::filesystem::path(testing::TempDir() + "view.qpk").wstring();
    using Shown = std::vector<std::wstring>;
    // Zero means that no view can be made, one that the document has a file.
    EXPECT_EQ(QVxUIUtil::SaveDocForDrawingView(nullptr), 0);
    EXPECT_TRUE(QVxUIUtil::NeedSaveDocForCreatingView(&part->GetTQuDb()));
    EXPECT_FALSE(QVxUIUtil::NeedSaveDocForCreatingView(nullptr));

    {
        // While the flat pattern is edited, the request is refused before anyone is asked to save.
        FlatPatterns flatPatterns;
        flatPatterns.isEditing = true;
        GiveAnswer(L"OK");
        EXPECT_EQ(QVxUIUtil::SaveDocForDrawingView(part), 0);
        // The alias above hides the function of the same name, so it has to be called through the
        // class.
        EXPECT_EQ(Texts::Shown(), Shown{Text(MSG_NO_VIEW_OF_FLAT_PATTERN)});
    }

    GiveAnswer(L"Cancel");
    EXPECT_EQ(QVxUIUtil::SaveDocForDrawingView(part), 0);
    EXPECT_EQ(Texts::Shown(), Shown{Text(MSG_SAVE_FOR_VIEW)});
    GiveAnswer(L"OK");
    // Agreeing to save isn't enough: giving up at the file prompt also ends with 0.
    GiveAnswer(L"Cancel"); // the file prompt
    EXPECT_EQ(QVxUIUtil::SaveDocForDrawingView(part), 0);
    GiveAnswer(L"OK");
    GiveAnswer(std::filesystem::path(path).replace_extension().wstring());
    EXPECT_EQ(QVxUIUtil::SaveDocForDrawingView(part), 1);
    EXPECT_EQ(part->GetPathName(), path) << "with the ending of parts";
    EXPECT_EQ(QVxUIUtil::SaveDocForDrawingView(part), 1) << "saved before: nobody is asked";
    std::filesystem::remove(path);
}

} // namespace
