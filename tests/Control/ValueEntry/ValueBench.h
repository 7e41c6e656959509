// A part with the parameters Length = 25 mm, length2 = 5 mm and Width = 10 mm, and a window for value edits.
#pragma once

#include "Control/ValueEntry/RealEditCtrl.h"
#include "LoadedLibrary.h"
#include "MFC/Dialog.h"
#include "Windows/Controls/ControlClasses.h"
#include "Workbench.h"
#include "ky/Part/Part.h"

// The members are built in the order they are declared, each from the one before: the model in the
// database of `part`, then its fragment, then the units of that. All of them are ready when the
// constructor adds the parameters, which a derived bench can then rely on.
class ValueBench : public Workbench
{
protected:
    ValueBench()
    {
        app.SetActiveDocument(part);
        AddLength(L"Length", L"25 mm");
        AddLength(L"length2", L"5 mm");
        width = AddLength(L"Width", L"10 mm");
    }

    TQuRef<KYxReal> AddLength(const std::wstring& name, const std::wstring& text)
    {
        TQuRef<KYxReal> parameter;
        // EXPECT and not ASSERT, because ASSERT can't be used in a function that returns a value.
        // A failure is noted and the test goes on.
        EXPECT_TRUE(fragment->NewUserParameter(name, text, Unit(L"mm"), parameter).IsOk());
        return parameter;
    }

    // Being static, it can also serve where a derived bench initializes its members.
    static KYxUnitComplex Unit(const wchar_t* text)
    {
        KYxUnitComplex unit;
        EXPECT_TRUE(KYxUnitUtil::ParseUnit(text, unit));
        return unit;
    }

    void SetLengthUnit(const wchar_t* text)
    {
        // This is a copy. Changing it has no effect on the document until SetSystem hands it back.
        KYxUnitSystem system = units->System();
        system.SetLength(Unit(text).GetSimpleUnit());
        units->SetSystem(system);
    }

    // Shows the edit over the view.
    void Show(QVxRealEditCtrl& edit)
    {
        // The edit gets its window here, 200 wide and 22 high; before that it is just an object.
        // Tests that compare sizes count on these numbers.
        edit.CreateEx(WS_EX_CLIENTEDGE, WC_EDIT, {}, WS_CHILD | WS_VISIBLE | ES_AUTOHSCROLL, CRect(10, 410, 210, 432),
                      frame, kEditId);
        edit.BringWindowToTop();
        edit.SetFocus();
        PumpMessages();
    }

    static void Key(int key)
    {
        Input::KeyDown(key);
        Input::KeyUp(key);
        // Input is queued, so its effect can be seen only after the messages have been handled.
        PumpMessages();
    }
    static void Type(std::wstring_view text)
    {
        Input::Type(text);
        PumpMessages();
    }
    // The place is in screen coordinates, so callers convert those of a window first.
    static void Click(POINT place, MouseButton button = MouseButton::Left)
    {
        Input::Move(place);
        Input::Press(button);
        Input::Release(button);
        PumpMessages();
    }
    static std::wstring TextOf(const CWnd& window) { return GetWindowText(window.m_hWnd); }

    static constexpr UINT kEditId = 3416;

    LoadedLibrary library;
    TQuRef<KYxPart> model = KYxPart::Create(part->GetTQuDb());
    TQuRef<KYxFragment> fragment = model->GetFragment();
    TQuRef<KYxUnitManager> units = fragment->GetUnitManager();
    TQuRef<KYxReal> width;
};
