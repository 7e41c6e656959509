// Choices, switches and editors: inputs that only keep a value.
#include "JAxShared/XmlElement.h"
#include "ZOUI/Interaction/Choice.h"
#include "ZOUI/Interaction/Editor.h"
#include "ZOUI/Interaction/InputFactory.h"

#include <charconv>

#include "Windows/Text/Format.h"

// --- Factories, for the rows of tables ------------------------------------------------------------------------------

namespace {
template <class Option> class OptionFactory : public WAxInputFactory
{
public:
    using WAxInputFactory::WAxInputFactory;

    WAxInput* Create(WAxInteractor* interactor, const std::wstring& name) const override
    {
        return new Option(interactor, name);
    }
};

WAxInputTypeFactory s_choices(L"Choice"), s_switches(L"Switch");
const OptionFactory<WAxChoice> s_choiceFactory(&s_choices, WAxChoiceFactories::c_strDefault);
const OptionFactory<WAxSwitch> s_switchFactory(&s_switches, WAxSwitchFactories::c_strDefault);
} // namespace

// --- Choices ---------------------------------------------------------------------------------------------------------

void WAxChoice::Add(std::wstring value)
{
    m_values.push_back(std::move(value));
    UpdateAllViews(nullptr, WAxInputView::PanelView | WAxInputView::InteractorView, WAxDialogRequestEventArgs(this));
}

void WAxChoice::Remove_Old(int index, uint32_t kinds)
{
    if (index < 0 || size_t(index) >= m_values.size())
        return;
    m_values.erase(m_values.begin() + index);
    const int old = m_current;
    if (m_current == index)
        m_current = kNone;
    else if (m_current > index)
        --m_current;
    if (old == index)
        UpdateAllViews(nullptr, kinds, WAxChoiceChangedEventArgs(this, old, m_current));
    else
        UpdateAllViews(nullptr, kinds, WAxDialogRequestEventArgs(this));
}

void WAxChoice::RemoveAll()
{
    m_values.clear();
    m_current = kNone;
    UpdateAllViews(nullptr, WAxInputView::PanelView | WAxInputView::InteractorView, WAxDialogRequestEventArgs(this));
}

bool WAxChoice::Change(int index, WAxInputView* view, uint32_t kinds)
{
    if (index < kNone || index >= int(m_values.size()) || (index == m_current && !m_allowsReselect))
        return false;
    const int old = std::exchange(m_current, index);
    UpdateAllViews(view, kinds, WAxChoiceChangedEventArgs(this, old, index));
    return true;
}

void WAxChoice::Hover(int index, bool isStart, WAxInputView* view)
{
    if (index >= 0 && size_t(index) < m_values.size())
        UpdateAllViews(view, WAxInputView::AllViews, WAxChoiceHoverEventArgs(this, index, isStart));
}

void WAxChoice::ExportProperties(KUxXmlElement& element, const WAxEventArgs*) const
{
    element[WAxProperties::s_value] = std::to_wstring(m_current);
}

bool WAxChoice::ImportProperties(const KUxXmlElement& element, std::wstring* error)
{
    const std::string text = ToUtf8(element.attribute_value(WAxProperties::s_value));
    int index = kNone;
    const auto [end, problem] = std::from_chars(text.data(), text.data() + text.size(), index);
    const bool isNumber = problem == std::errc() && end == text.data() + text.size();
    if (!isNumber || index < kNone || index >= int(m_values.size())) {
        if (error)
            *error = L"No such value";
        return false;
    }
    if (index != m_current)
        Set(index, PanelView());
    return true;
}

// --- Switches --------------------------------------------------------------------------------------------------------

void WAxSwitch::Change(bool on, WAxInputView* view, uint32_t kinds)
{
    if (m_isOn == on)
        return;
    m_isOn = on;
    UpdateAllViews(view, kinds, WAxEventArgs(WAxEventArgs::Changed, this));
}

void WAxSwitch::ExportProperties(KUxXmlElement& element, const WAxEventArgs*) const
{
    element[WAxProperties::s_value] = m_isOn ? L"1" : L"0";
}

bool WAxSwitch::ImportProperties(const KUxXmlElement& element, std::wstring*)
{
    Set(element.attribute_value(WAxProperties::s_value) == L"1", PanelView());
    return true;
}

// --- Editors ---------------------------------------------------------------------------------------------------------

void WAxEditor::Change(const std::wstring& text, WAxInputView* view, uint32_t kinds)
{
    if (m_text == text)
        return;
    m_text = text;
    UpdateAllViews(view, kinds, WAxEventArgs(WAxEventArgs::Changed, this));
}

void WAxEditor::ExportProperties(KUxXmlElement& element, const WAxEventArgs*) const
{
    element[WAxProperties::s_value] = m_text;
}

bool WAxEditor::ImportProperties(const KUxXmlElement& element, std::wstring*)
{
    Set(element.attribute_value(WAxProperties::s_value), PanelView());
    return true;
}
