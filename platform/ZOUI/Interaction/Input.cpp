#include "ZOUI/Interaction/Input.h"

#include "JAxShared/XmlElement.h"
#include "ZOUI/Interaction/Interactor.h"

#include <algorithm>

// --- Views -----------------------------------------------------------------------------------------------------------

WAxInputView* WAxActivationContext::s_view = nullptr;

WAxInputView::~WAxInputView()
{
    while (!m_inputs.empty())
        m_inputs.back()->UnRegisterView(this);
}

void WAxInput::RegisterView(WAxInputView* view)
{
    if (!view || HasView(view))
        return;
    m_views.push_back(view);
    view->m_inputs.push_back(this);
    view->OnInitialUpdate(*this);
}

void WAxInput::UnRegisterView(WAxInputView* view)
{
    if (std::erase(m_views, view))
        std::erase(view->m_inputs, this);
}

bool WAxInput::HasView(const WAxInputView* view) const
{
    return std::ranges::find(m_views, view) != m_views.end();
}

WAxInputView* WAxInput::PanelView() const
{
    const auto found =
        std::ranges::find_if(m_views, [](const auto* view) { return view->GetType() == WAxInputView::PanelView; });
    return found == m_views.end() ? nullptr : *found;
}

void WAxInput::UpdateAllViews(WAxInputView* source, uint32_t kinds, WAxEventArgs& args)
{
    // The interactor may draw conclusions, and wants to find everything else up to date.
    std::vector<WAxInputView*> views = m_views;
    std::ranges::stable_partition(views,
                                  [](const auto* view) { return view->GetType() != WAxInputView::InteractorView; });
    const uint64_t serial = GetSerial();
    for (WAxInputView* view : views) {
        if (!SerialNumber::IsAlive(serial))
            return;
        if (view != source && HasView(view) && (view->GetType() & kinds))
            view->OnUpdate(*this, source, args);
    }
}

// --- Inputs ----------------------------------------------------------------------------------------------------------

WAxInput::WAxInput(WAxInteractor* interactor, std::wstring name, WAxToken token, EInputType type)
    : m_interactor(interactor), m_name(std::move(name)), m_token(std::move(token)), m_type(type)
{
    if (m_interactor)
        m_interactor->Add(this);
}

WAxInput::~WAxInput()
{
    if (m_interactor)
        m_interactor->Forget(this);
    while (!m_views.empty()) {
        WAxInputView* view = m_views.back();
        UnRegisterView(view);
        view->OnDisconnect(*this);
    }
}

void WAxInput::Optional(bool optional)
{
    m_isOptional = optional;
    if (m_interactor)
        m_interactor->OnInputStateChanged(*this);
}

void WAxInput::Disabled(bool disabled)
{
    if (m_isDisabled == disabled)
        return;
    if (disabled)
        OnPreDisable();
    m_isDisabled = disabled;
    OnDisabledChanged();
    const uint64_t serial = GetSerial();
    UpdateAllViews(nullptr, WAxInputView::AllViews, WAxEventArgs(WAxEventArgs::DisabledChanged, this));
    if (SerialNumber::IsAlive(serial) && m_interactor)
        m_interactor->OnInputStateChanged(*this);
}

bool WAxInput::UpdateFromXml(const KUxXmlElement& element, std::wstring*)
{
    if (element.attribute_exists(L"Optional"))
        Optional(element.attribute_value(L"Optional") == L"1");
    if (element.attribute_exists(L"Disabled"))
        Disabled(element.attribute_value(L"Disabled") == L"1");
    return true;
}

void WAxInput::DescribeUsingXml(KUxXmlElement& element) const
{
    element[L"Name"] = m_name;
    element[L"Type"] = Type();
    element[L"Factory"] = Factory();
    if (m_isOptional)
        element[L"Optional"] = L"1";
    if (m_isDisabled)
        element[L"Disabled"] = L"1";
}
