// Small parts of panels and of the table of parameters.
#include "Control/Hosted/EquationEditCtrl.h"
#include "Control/Hosted/ActivatorContext.h"
#include "Hands.h"
#include "LoadedLibrary.h"
#include "QE/DocManager.h"
#include "Windows/Question.h"
#include "Windows/System/Clipboard.h"
#include "Workbench.h"
#include "ky/Part/Part.h"

namespace {

class EquationEditCtrl : public Workbench
{
protected:
    // Chooses an entry of the menu, and answers what could be chosen.
    std::vector<std::wstring> Choose(const wchar_t* entry)
    {
        // The menu opens while messages are pumped below, so its answer has to be waiting before
        // the right click.
        GiveAnswer(entry);
        CPoint place(20, 10);
        edit.ClientToScreen(&place);
        Input::Move(place);
        Input::Press(MouseButton::Right);
        Input::Release(MouseButton::Right);
        PumpMessages();
        const std::vector<Question> asked = TakeQuestions();
        // Without a menu there is no question, and the empty list says so.
        return asked.empty() ? std::vector<std::wstring>() : asked[0].choices;
    }
    std::wstring GetText() const
    {
        CString text;
        edit.GetWindowText(text);
        return text;
    }

    LoadedLibrary library;
    QVxEquationEditCtrl edit;
};

TEST_F(EquationEditCtrl, CopiesAndPastes)
{
    edit.Create(WS_CHILD | WS_VISIBLE, {0, 0, 200, 24}, view, 3609);
    edit.SetWindowText(L"d0 * 2");
    Choose(L"Cancel");
    EXPECT_EQ(GetText(), L"d0 * 2");
    edit.SetSel(0, 2);
    Choose(L"Copy");
    // In "d0 * 2" the character from 5 to 6 is the "2". The copied "d0" takes its place.
    edit.SetSel(5, 6);
    Choose(L"Paste");
    EXPECT_EQ(GetText(), L"d0 * d0");
}

// Makes ResetDisplayName callable from the test and gives OnActivated an empty body, so that the
// name can be tested alone.
class Part : public QVxActivatorContext
{
public:
    using QVxActivatorContext::QVxActivatorContext;
    using QVxActivatorContext::ResetDisplayName;
    void OnActivated() override {}
};

TEST_F(EquationEditCtrl, ActivatorsAreCalledLikeTheirObject)
{
    const TQuRef<KYxPart> model = KYxPart::Create(part->GetTQuDb());
    Part activator(L"part", L"", L"Nothing yet", part);
    // Without an object the activator falls back to the third text it was constructed with.
    activator.ResetDisplayName(nullptr);
    EXPECT_EQ(activator.GetName(), L"Nothing yet");
    QExDocManager browser(part->GetTQuDb());
    // The name comes from the browser's entry for the model, so the entry must exist before the
    // name is reset.
    browser.GetRoot()->AddChild(TQuNew<QExEntry>(part->GetTQuDb().TransientSegment(), L"Housing", model));
    activator.ResetDisplayName(model);
    EXPECT_EQ(activator.GetName(), L"Housing");
    // An empty name brings the fallback back, although the entry is still there.
    activator.SetDisplayName({});
    EXPECT_EQ(activator.GetName(), L"Nothing yet");
}
} // namespace
