// Inputs with a value among a few: one of a list, on or off.
#pragma once

#include "ZOUI/Interaction/Input.h"

struct WAxChoiceFactories
{
    static constexpr wchar_t c_strDefault[] = L"Default";
};

struct WAxSwitchFactories
{
    static constexpr wchar_t c_strDefault[] = L"Default";
};

// One text out of a list that can change at run time. The choice is held as an index into
// m_values, so whatever alters the list has to keep m_current either kNone or a valid index.
class WAxChoice : public WAxInput
{
public:
    static constexpr int kNone = -1;

    // Passes the same OptionInput to the base as WAxSwitch does; Type() tells the two apart.
    WAxChoice(WAxInteractor* interactor, std::wstring name, WAxToken token = {},
              std::wstring factory = WAxChoiceFactories::c_strDefault)
        : WAxInput(interactor, std::move(name), std::move(token), OptionInput), m_factory(std::move(factory))
    {
    }

    std::wstring Type() const override { return L"Choice"; }
    std::wstring Factory() const override { return m_factory; }
    // Without a choice the text is empty and the number is uint32_t(-1), that is 0xFFFFFFFF. Test
    // for kNone through Get() or Satisfied() before using the number as an index.
    WAxToken Value() const override { return {GetText(), uint32_t(m_current)}; }
    bool Satisfied() const override { return m_current != kNone; }

    // --- The values. `kinds` are those of the views that hear of it; 0: nobody does.
    const std::vector<std::wstring>& Values() const { return m_values; }
    void Add(std::wstring value);
    void Remove_Old(int index, uint32_t kinds); // nothing when there is no such value
    void RemoveAll();

    int Get() const { return m_current; }
    // The check for kNone has to come first, since -1 would index outside the vector.
    std::wstring GetText() const { return m_current == kNone ? std::wstring() : m_values[m_current]; }
    // Addresses all kinds of views and passes on the view from which the change came, if there is
    // one. Set_Old() names no view and lets the caller limit the kinds. Both end in Change() and
    // return its result.
    bool Set(int index, WAxInputView* view = nullptr) { return Change(index, view, WAxInputView::AllViews); }
    bool Set_Old(int index, uint32_t kinds) { return Change(index, nullptr, kinds); }
    void AllowReselect(bool allow) { m_allowsReselect = allow; } // the current value can be chosen again
    void Hover(int index, bool isStart, WAxInputView* view);     // the user looks at a value of the open list

    void ExportProperties(KUxXmlElement& element, const WAxEventArgs* args) const override;
    bool ImportProperties(const KUxXmlElement& element, std::wstring* error) override;

private:
    bool Change(int index, WAxInputView* view, uint32_t kinds); // false: there is no such value, or it is chosen

    std::wstring m_factory;
    std::vector<std::wstring> m_values;
    // A new choice starts without a value, even after texts have been added, until one is set.
    int m_current = kNone;
    bool m_allowsReselect = false;
};

// An input that is on or off. Either state counts as an answer, so it is satisfied from the start,
// unlike a choice, which waits for a value.
class WAxSwitch : public WAxInput
{
public:
    WAxSwitch(WAxInteractor* interactor, std::wstring name, WAxToken token = {},
              std::wstring factory = WAxSwitchFactories::c_strDefault)
        : WAxInput(interactor, std::move(name), std::move(token), OptionInput), m_factory(std::move(factory))
    {
    }

    std::wstring Type() const override { return L"Switch"; }
    std::wstring Factory() const override { return m_factory; }
    // Text and number agree: L"1" with 1 when on, L"0" with 0 when off.
    WAxToken Value() const override { return {m_isOn ? L"1" : L"0", m_isOn}; }
    bool Satisfied() const override { return true; }

    bool Get() const { return m_isOn; }
    // Returns nothing, so a caller who needs to know whether the state changes must compare with
    // Get() beforehand.
    void Set(bool on, WAxInputView* view = nullptr) { Change(on, view, WAxInputView::AllViews); }
    void Set_Old(bool on, uint32_t kinds) { Change(on, nullptr, kinds); }

    void ExportProperties(KUxXmlElement& element, const WAxEventArgs* args) const override;
    bool ImportProperties(const KUxXmlElement& element, std::wstring* error) override;

private:
    void Change(bool on, WAxInputView* view, uint32_t kinds);

    std::wstring m_factory;
    bool m_isOn = false;
};

// Carries indices, not texts. An old value of kNone means that nothing was chosen before, so check
// for it before looking the index up in Values().
class WAxChoiceChangedEventArgs : public WAxEventArgs
{
public:
    WAxChoiceChangedEventArgs(WAxChoice* subject, int oldValue, int newValue)
        : WAxEventArgs(Changed, subject), m_old(oldValue), m_new(newValue)
    {
    }

    int OldValue() const { return m_old; } // an index, or WAxChoice::kNone
    int NewValue() const { return m_new; }

private:
    int m_old, m_new;
};

// Tells of a value the user is only looking at, which needn't be the chosen one. IsHoverStart()
// separates the beginning of the look from its end.
class WAxChoiceHoverEventArgs : public WAxEventArgs
{
public:
    WAxChoiceHoverEventArgs(WAxChoice* subject, int value, bool isStart)
        : WAxEventArgs(Hovered, subject, false), m_value(value), m_isStart(isStart)
    {
    }

    int HoveredValue() const { return m_value; }
    bool IsHoverStart() const { return m_isStart; }

private:
    int m_value;
    bool m_isStart;
};
