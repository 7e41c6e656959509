// Values in mini-toolbars: typed, confirmed, chosen again, and what the command hears of it.
#include "Control/MiniToolbar/MtbEditCtrl.h"
#include "Control/MiniToolbar/NonWAxMiniToolbar.h"
#include "Windows/Message.h"
#include "Workbench.h"
#include "ky/Part.h"

namespace {

using MTB = ZOxMiniToolbar;
using Event = ZOxMiniToolbarNotifier;

constexpr wchar_t kDistance[] = L"WorkPlane_DistanceRVEC";

class Command : public QVxNonWAxMTBNotifier
{
public:
    explicit Command(std::wstring& heard) : m_heard(heard) {}

    void NotifyOfEvent(EEventType type, const std::wstring& toolbar, const std::wstring& item, EventArgs* args) override
    {
        QVxNonWAxMTBNotifier::NotifyOfEvent(type, toolbar, item, args);
        if (type == TextChanged)
            m_heard += L"text " + args->text + L'\n';
    }
    void OnRvecCommitValue(const std::wstring&, const std::wstring& text) override
    {
        m_heard += L"value " + text + L'\n';
    }

private:
    std::wstring& m_heard;
};

class ValueField : public Workbench
{
protected:
    ValueField()
    {
        const TQuRef<KYxPart> model = KYxPart::Create(part->GetTQuDb());
        toolbar.LoadMiniToolbar(L"OffsetWorkPlaneCmd");
        edit = toolbar.RegisterRvec(kDistance);
        edit->SetUnitManager(model->GetUnitManager());
        edit->SetFragment(model->GetFragment());
        edit->SetExpectedUnit(*KYxUnitSystem().InstanceLength());
        toolbar.SetItemInfo(kDistance, MTB::ValueText, L"5 mm");
        toolbar.SetItemInfo(kDistance, MTB::HasFocus, true);
        toolbar.SetItemInfo(kDistance, MTB::SelectsAll, true);
        toolbar.ShowMiniToolbar();
    }

    void Type(const wchar_t* text)
    {
        Input::Type(text);
        PumpMessages();
    }
    void Key(int key)
    {
        Input::KeyDown(key);
        Input::KeyUp(key);
        PumpMessages();
    }
    std::wstring Heard() { return std::exchange(heard, {}); }

    std::wstring heard;
    QVxNonWAxMiniToolbar toolbar{std::make_unique<Command>(heard)};
    QVxMtbEditCtrl* edit;
};

TEST_F(ValueField, TellsWhatIsTypedAtOnceAndItsValueAfterAPause)
{
    EXPECT_EQ(GetFocus(), toolbar.GetItemWindow(kDistance));
    Type(L"1");
    PumpMessagesFor(400);
    Type(L"0");
    PumpMessagesFor(400);
    EXPECT_EQ(Heard(), L"text 1\ntext 10\n");
    PumpMessagesFor(200);
    EXPECT_EQ(Heard(), L"value 10\n");

    // The user goes on where he was.
    Type(L" mm");
    EXPECT_EQ(edit->GetValueText(), L"10 mm");
}

TEST_F(ValueField, HandsTheValueOverWhenItIsConfirmed)
{
    Type(L"10 mm");
    Heard();
    Key(VK_RETURN);
    EXPECT_EQ(Heard(), L"value 10 mm\n");
    Key(VK_RETURN);
    EXPECT_EQ(Heard(), L"") << "the command has it already";

    toolbar.SetItemInfo(kDistance, MTB::SelectsAll, true);
    Type(L"7 deg");
    PumpMessagesFor(1000);
    EXPECT_EQ(toolbar.FindItem(kDistance)->GetNumber(MTB::Invalid), 1);
    EXPECT_FALSE(edit->IsCurrentValueValid());
    Heard();
    Key(VK_RETURN);
    EXPECT_EQ(Heard(), L"") << "an angle is no distance";
}

} // namespace
