#include "Command/WorkFeature/CGTriadRecord.h"

#include "Command/WorkFeature/CGTool.h"
#include "Command/WorkFeature/CGTriadFrame.h"
#include "Command/WorkFeature/Resources.h"
#include "Control/Dimension/RVECController.h"
#include "Control/MiniToolbar/MtbEditCtrl.h"
#include "JAx/Message.h"
#include "MFC/App.h"
#include "QvSrv/CGPlaneData.h"
#include "QvSrv/DimFormatOverrideReq.h"
#include "QvSrv/UnitUtil.h"
#include "Scene/Edit/Resources.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "Vy-Qoj/Geometry.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command.h"
#include "ZOUI/SceneDocUI.h"

#include <numbers>

using Toolbar = ZOxMiniToolbar;

namespace {
constexpr double kFullTurn = 2 * std::numbers::pi;

// The tool hears of a change at once: the code tells a handler that there is data.
void TellValueChanged(QVxCGTool& tool)
{
    tool.OnCmdMsg(ID_CG_VALUE_CHANGED, CN_RELAYED_EVENT, nullptr, nullptr);
}

class QVxWorkPlaneQTMTBNotifier : public QVxNonWAxMTBNotifier
{
public:
    explicit QVxWorkPlaneQTMTBNotifier(QVxCGTool& tool) : m_tool(tool) {}

    void NotifyOfEvent(EEventType type, const std::wstring& toolbar, const std::wstring& item, EventArgs* args) override
    {
        QVxNonWAxMTBNotifier::NotifyOfEvent(type, toolbar, item, args);
        if (QVxCGTriadRecord* record = args ? m_tool.GetTriadRecord() : nullptr)
            record->ProcessQtMTBEvent(type, item, *args);
    }
    void OnRvecState(ZOxState* state) override { m_tool.ActivateSubState(state, yux::kReplaced); }
    void OnRvecCommitValue(const std::wstring&, const std::wstring& text) override
    {
        if (QVxCGTriadRecord* record = m_tool.GetTriadRecord())
            record->OnRvecCommitValue(text);
    }

private:
    QVxCGTool& m_tool;
};
} // namespace

QVxCGTriadRecord::QVxCGTriadRecord(QVxCGTool& tool, bool isOffset) : m_tool(tool), m_isOffset(isOffset)
{
    if (const VOxSceneView* view = VOxSceneUtil::GetActiveView())
        m_viewWindow = view->GetSafeHwnd();
}

QVxCGTriadRecord::~QVxCGTriadRecord()
{
    RemoveMiniToolbar();
}

VOxSceneView* QVxCGTriadRecord::GetView() const
{
    return IsWindow(m_viewWindow) ? dynamic_cast<VOxSceneView*>(CWnd::FromHandle(m_viewWindow)) : nullptr;
}

// The user works in another view now: triad and toolbar go there.
void QVxCGTriadRecord::OnActiveSceneView(ZOxView* view)
{
    VOxSceneView* before = GetView();
    if (m_inViewChange || view == before)
        return;
    m_inViewChange = true;
    m_viewWindow = view->GetSafeHwnd();
    RemoveMiniToolbar();
    if (before)
        BuildMiniToolbar();
    m_inViewChange = false;
}

// --- The triad -------------------------------------------------------------------------------------------------------

bool QVxCGTriadRecord::BuildTriad(const SmartPtr<ZOxSelectionSet>& selections, bool isOffset)
{
    m_isOffset = isOffset;
    const QVxCGTriadPicks picks(selections);
    return isOffset ? GetOffsetTriadFrame(picks.plane).has_value() : GetAngleTriadFrame(picks, nullptr).has_value();
}

double QVxCGTriadRecord::GetValue() const
{
    const QVxMtbEditCtrl* edit = GetEdit();
    double value = 0;
    return edit && edit->ParseInputValue(GetTypedText(), value) ? value : 0;
}

std::wstring QVxCGTriadRecord::GetValueText() const
{
    return GetTypedText();
}

void QVxCGTriadRecord::ApplyOffset(double distance)
{
    if (QVxMtbEditCtrl* edit = GetEdit()) {
        edit->SetValue(distance);
        TellValueChanged(m_tool);
    }
}

// --- The toolbar -----------------------------------------------------------------------------------------------------

const wchar_t* QVxCGTriadRecord::GetLayout() const
{
    return m_isOffset ? L"OffsetWorkPlaneCmd" : L"AngleWorkPlaneCmd";
}

const wchar_t* QVxCGTriadRecord::GetValueItem() const
{
    return m_isOffset ? L"WorkPlane_DistanceRVEC" : L"WorkPlane_AngleRVEC";
}

QVxMtbEditCtrl* QVxCGTriadRecord::GetEdit() const
{
    return m_miniToolbar ? m_miniToolbar->MatchingRvec(GetValueItem()) : nullptr;
}

bool QVxCGTriadRecord::BuildMiniToolbar()
{
    if (!m_miniToolbar) {
        m_miniToolbar = std::make_unique<QVxNonWAxMiniToolbar>(std::make_unique<QVxWorkPlaneQTMTBNotifier>(m_tool));
        m_miniToolbar->LoadMiniToolbar(GetLayout());
        if (QVxMtbEditCtrl* edit = m_miniToolbar->RegisterRvec(GetValueItem()))
            SetUpEdit(*edit);
    }
    UpdateMiniToolbar();
    return true;
}

void QVxCGTriadRecord::SetUpEdit(QVxMtbEditCtrl& edit)
{
    m_miniToolbar->GetRVECState(GetValueItem())->SetDefaultPromptCallback([isOffset = m_isOffset] {
        return CString(JAxUtil::LoadJAxMessage(isOffset ? MSG_CG_ENTER_DISTANCE : MSG_CG_ENTER_ANGLE));
    });
    const TQuRef<KYxComponent> component = m_tool.GetComponent();
    const KYxUnitSystem& units = component->GetUnitManager()->System();
    edit.SetFragment(component->GetFragment());
    edit.SetUnitManager(component->GetUnitManager());
    edit.SetAllowEmptyValue(false);
    if (m_isOffset) {
        edit.SetExpectedUnit(*units.InstanceLength());
        edit.SetEType(QVxRealEditCtrlBase::Length);
        edit.SetMRUNames(GetLayout(), L"Offset");
        edit.SetMouseWheelScrollStep(m_tool.GetMouseWheelScrollStep());
        edit.SetDimFormatOverrideRequest(m_tool.GetDimFormatOverrideReq(true).get());
    } else {
        edit.SetExpectedUnit(*units.InstanceAngle());
        edit.SetEType(QVxRealEditCtrlBase::Angle);
        edit.SetMRUNames(GetLayout(), L"Angle");
        edit.SetLowerRange(-kFullTurn, true);
        edit.SetUpperRange(kFullTurn, true);
    }
    if (m_tool.IsDMUIEditingTool())
        edit.SetToleranceRequest(m_tool.GetToleranceRequest(true).get());
}

std::wstring QVxCGTriadRecord::GetTypedText() const
{
    std::wstring text;
    if (m_miniToolbar)
        m_miniToolbar->GetItemInfo(GetValueItem(), Toolbar::ValueText, text);
    return text;
}

// Lengths in inches and feet keep the form that the user has chosen in the field's menu, as long as they can.
std::wstring QVxCGTriadRecord::ApplyFormatOverrideToOffsetText(const std::wstring& text) const
{
    const QVxMtbEditCtrl* edit = m_isOffset && !text.empty() ? GetEdit() : nullptr;
    DimFormatOverrideReq* format = edit ? edit->GetDimFormatOverrideRequest() : nullptr;
    if (!format || !format->HasDimFormatOverride())
        return text;
    const KYxUnitContext units(edit->GetUnitManager());
    KYxUnit::EnglishLengthDisplay display;
    double value = 0;
    if (!QVxRealEditCtrlBase::CanDisplayImperialConversionMenus(units, edit->GetExpectedUnit(), text, display, value)) {
        format->ClearDimFormatOverride();
        return text;
    }
    const KYxUnit::EnglishLengthDisplay wanted = format->GetDimFormatOverride();
    return display == wanted ? text : QVxUnitUtil::ConvertValueFormat(units, value, wanted);
}

void QVxCGTriadRecord::UpdateMiniToolbar(bool reposition)
{
    if (!m_miniToolbar)
        return;
    std::wstring text = GetValueText();
    if (text.empty())
        text = m_isOffset ? L"0 mm" : L"90 deg";
    if (m_tool.IsDMUIEditingTool()) {
        const TQuRef<KYxReal> parameter = m_tool.GetEditWorkPlaneData()->GetParameter();
        text = parameter ? parameter->GetEquation() : L"0.0";
    }
    m_miniToolbar->SetItemInfo(GetValueItem(), Toolbar::ValueText, ApplyFormatOverrideToOffsetText(text));
    m_miniToolbar->SetItemInfo(GetValueItem(), Toolbar::HasFocus, true);
    m_miniToolbar->SetItemInfo(GetValueItem(), Toolbar::SelectsAll, true);
    ShowValidity(true);
    if (reposition)
        m_miniToolbar->SetPosition(GetToolbarPosition());
    m_miniToolbar->ShowMiniToolbar();
}

// On the screen: at the triad's value or, without a triad, in the middle of the view's upper edge.
CPoint QVxCGTriadRecord::GetToolbarPosition() const
{
    VOxSceneView* view = GetView();
    if (!view)
        return {};
    CRect room;
    view->GetClientRect(&room);
    PkGePoint3d place{room.Width() / 2.0, 0, 0};
    CPoint screen(static_cast<int>(std::lround(place.x)), static_cast<int>(std::lround(place.y)));
    view->ClientToScreen(&screen);
    return screen;
}

void QVxCGTriadRecord::SetFocusRVEC()
{
    if (!m_miniToolbar)
        return;
    // As if the user had clicked into the field.
    ZOxMiniToolbarNotifier::EventArgs args{.item = GetValueItem()};
    m_miniToolbar->GetNotifier()->NotifyOfEvent(ZOxMiniToolbarNotifier::Clicked, GetLayout(), GetValueItem(), &args);
}

bool QVxCGTriadRecord::ValidateQTMtbRVECValue(const std::wstring& text) const
{
    QVxMtbEditCtrl* edit = GetEdit();
    return edit && !text.empty() && edit->IsInputValueValid(text);
}

bool QVxCGTriadRecord::IsButtonEnabled(const wchar_t* button) const
{
    bool isEnabled = false;
    return m_miniToolbar && m_miniToolbar->GetItemInfo(button, Toolbar::Enabled, isEnabled) && isEnabled;
}

void QVxCGTriadRecord::ShowValidity(bool isValid)
{
    m_miniToolbar->SetItemInfo(GetValueItem(), Toolbar::Invalid, !isValid);
    m_miniToolbar->SetItemInfo(Toolbar::OkButtonId, Toolbar::Enabled, isValid);
    m_miniToolbar->SetItemInfo(Toolbar::ContinueButtonId, Toolbar::Enabled, isValid);
    if (QVxMtbEditCtrl* edit = m_tool.IsDMUIEditingTool() ? GetEdit() : nullptr)
        m_miniToolbar->SetItemInfo(GetValueItem(), Toolbar::Tooltip, edit->GetToolTipText());
}

// A value that was typed moves the triad and the preview.
void QVxCGTriadRecord::OnRvecCommitValue(const std::wstring& text)
{
    const bool isValid = ValidateQTMtbRVECValue(text);
    if (isValid) {
        TellValueChanged(m_tool);
    }
    ShowValidity(isValid);
}

void QVxCGTriadRecord::ProcessQtMTBEvent(ZOxMiniToolbarNotifier::EEventType type, const std::wstring& item,
                                         const ZOxMiniToolbarNotifier::EventArgs& args)
{
    // The tool may end by these: it hears of them when the toolbar is done with its event.
    const auto accept = [&] { PostCommand(&m_tool, ID_EDIT_ACCEPT); };
    const auto cancel = [&] { PostCommand(&m_tool, ID_EDIT_CANCEL); };

    switch (type) {
    case ZOxMiniToolbarNotifier::Clicked:
        if (ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument(); document->UI()->NumStackedCommands() > 1)
            document->UI()->TerminateInterruptContexts();
        if (item == Toolbar::OkButtonId || item == Toolbar::ContinueButtonId)
            accept();
        else if (item == Toolbar::CancelButtonId)
            cancel();
        break;
    case ZOxMiniToolbarNotifier::TextChanged:
        ShowValidity(ValidateQTMtbRVECValue(args.text));
        break;
    case ZOxMiniToolbarNotifier::KeyPressed:
        if (args.key == VK_ESCAPE)
            cancel();
        else if (args.key == VK_RETURN && IsButtonEnabled(Toolbar::OkButtonId))
            accept();
        break;
    default:
        break;
    }
}
