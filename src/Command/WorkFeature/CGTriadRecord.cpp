/*
 * Runs the triad and the mini toolbar that show one value, a distance or an angle, and keeps the
 * two in step. A drag reaches the triad's notifier, which tells the tool and writes the triad's
 * value into the toolbar; typed text comes through the toolbar's notifier, is checked, and moves
 * the triad. Both notifiers hold the tool and look the record up through it when they need it, as
 * there may be none by then. The triad is built before the toolbar, which can be refused without
 * one, and m_isOffset chooses the zone, the layout and the field for both.
 */
#include "Command/WorkFeature/CGTriadRecord.h"

#include "Command/Triad/TriadDisplayFlags.h"
#include "Command/Triad/TriadListener.h"
#include "Command/Triad/TriadModifierImpl.h"
#include "Command/WorkFeature/CGSectionRecord.h"
#include "Command/WorkFeature/CGTool.h"
#include "Command/WorkFeature/CGTriadFrame.h"
#include "Command/WorkFeature/Resources.h"
#include "Control/Dimension/RVECController.h"
#include "Control/MiniToolbar/MtbEditCtrl.h"
#include "JAx/Message.h"
#include "MFC/App.h"
#include "QvSrv/Dimension/DimFormatOverrideReq.h"
#include "QvSrv/Dimension/UnitUtil.h"
#include "QvSrv/WorkFeature/CGPlaneData.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "Vy-Qoj/Geometry.h"
#include "WJ/Dialog.h"
#include "WyKernel/UnitUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/Command.h"
#include "ZOUI/Command/SceneDocUI.h"

#include <numbers>

using Zone = WAxTriadTypes;
using Toolbar = ZOxMiniToolbar;

namespace {
constexpr double kFullTurn = 2 * std::numbers::pi;

// The tool hears of a change at once: the code tells a handler that there is data.
void TellValueChanged(QVxCGTool& tool)
{
    tool.OnCmdMsg(ID_CG_VALUE_CHANGED, CN_RELAYED_EVENT, nullptr, nullptr);
}

class QVxWorkPlaneTriadModifierNotifier : public QVxTriadModifierNotifier
{
public:
    explicit QVxWorkPlaneTriadModifierNotifier(QVxCGTool& tool) : m_tool(tool) {}

    void OnDragStart(const WAxTriadZone&, bool byProgram) override
    {
        m_isByUser = !byProgram;
        // A drag made by the program leaves the remembered value alone. The flag also decides in
        // OnDragEnd whether typed text is taken over.
        if (m_isByUser)
            m_tool.GetValueEntry().RememberValue();
        m_tool.GetValueEntry().OnDragStart();
    }
    void OnDrag(const WAxTriadZone& zone, const QVxTriadValues&) override
    {
        if (zone.axis == Zone::NoAxis)
            return;
        TellValueChanged(m_tool);
        UpdateMiniToolbar();
    }
    void OnDragEnd(const WAxTriadZone&, const QVxTriadValues&, bool isCancelled, const PkGeMatrix3d&) override
    {
        // What was typed since the last move of the mouse counts.
        QVxCGTriadRecord* record = m_tool.GetValueEntry().GetTriadRecord();
        // Has to come before UpdateMiniToolbar, which overwrites the field with the triad's value;
        // after a cancelled drag the typed text is dropped in just that way. Taking the text over
        // gives no notice by itself, so the tool is told here.
        if (m_isByUser && !isCancelled && record && record->TakeTypedValue())
            TellValueChanged(m_tool);
        UpdateMiniToolbar();
        // Comes last, as it puts the focus into the field, which has to show the final value by
        // then.
        m_tool.GetValueEntry().OnDragEnd();
    }
    void OnValueChanged(const WAxTriadZone&, const QVxTriadValues&, bool) override { TellValueChanged(m_tool); }
    void OnActiveDimensionChanged(uint32_t) override { UpdateMiniToolbar(); }
    void OnClick(const WAxTriadZone& zone) override
    {
        if (auto* section = dynamic_cast<QVxCGSectionRecord*>(m_tool.GetValueEntry().GetTriadRecord()))
            section->OnClickTriad(zone);
    }
    void OnCameraChanged() override
    {
        if (QVxCGTriadRecord* record = m_tool.GetValueEntry().GetTriadRecord())
            record->PlaceMiniToolbar();
    }
    PkGePoint2d GetValueBoxOffset(uint32_t field) override
    {
        return m_tool.GetValueEntry().GetToolbarPositionAdjustment(field);
    }

private:
    void UpdateMiniToolbar()
    {
        if (QVxCGTriadRecord* record = m_tool.GetValueEntry().GetTriadRecord())
            record->UpdateMiniToolbar();
    }

    QVxCGTool& m_tool;
    bool m_isByUser = false; // the present drag
};

class QVxWorkPlaneQTMTBNotifier : public QVxNonWAxMTBNotifier
{
public:
    explicit QVxWorkPlaneQTMTBNotifier(QVxCGTool& tool) : m_tool(tool) {}

    void NotifyOfEvent(EEventType type, const std::wstring& toolbar, const std::wstring& item, EventArgs* args) override
    {
        QVxNonWAxMTBNotifier::NotifyOfEvent(type, toolbar, item, args);
        if (QVxCGTriadRecord* record = args ? m_tool.GetValueEntry().GetTriadRecord() : nullptr)
            record->ProcessQtMTBEvent(type, item, *args);
    }
    void OnRvecState(ZOxState* state) override { m_tool.ActivateSubState(state, yux::kReplaced); }
    void OnRvecCommitValue(const std::wstring&, const std::wstring& text) override
    {
        if (QVxCGTriadRecord* record = m_tool.GetValueEntry().GetTriadRecord())
            record->OnRvecCommitValue(text);
    }

private:
    QVxCGTool& m_tool;
};
} // namespace

QVxCGTriadRecord::QVxCGTriadRecord(QVxCGTool& tool, bool isOffset, bool requireTriad)
    : m_tool(tool), m_isOffset(isOffset), m_requireTriad(requireTriad)
{
    if (const VOxSceneView* view = VOxSceneUtil::GetActiveView())
        m_viewWindow = view->GetSafeHwnd();
}

QVxCGTriadRecord::~QVxCGTriadRecord()
{
    RemoveMiniToolbar();
    RemoveTriad();
}

VOxSceneView* QVxCGTriadRecord::GetView() const
{
    // The handle may outlive the view: IsWindow catches that, and the cast rejects a window of
    // another class. Callers have to expect null.
    return IsWindow(m_viewWindow) ? dynamic_cast<VOxSceneView*>(CWnd::FromHandle(m_viewWindow)) : nullptr;
}

// The user works in another view now: triad and toolbar go there.
void QVxCGTriadRecord::OnActiveSceneView(ZOxView* view)
{
    VOxSceneView* before = GetView();
    if (m_inViewChange || view == before)
        return;
    // While this is set, removing and building the toolbar below can't start a second move. It
    // must be cleared on the way out, or later changes of view would be ignored.
    m_inViewChange = true;
    m_viewWindow = view->GetSafeHwnd();
    if (m_triadModifier) {
        RemoveMiniToolbar();
        if (before)
            BuildMiniToolbar();
    }
    m_inViewChange = false;
}

// --- The triad -------------------------------------------------------------------------------------------------------

void QVxCGTriadRecord::RemoveTriad()
{
    // The command was given a raw pointer to the listener, so it has to let go of it before the
    // listener is destroyed. The command itself may be gone already.
    if (m_triadListener)
        if (ZOxCommand* command = m_tool.GetCommand())
            command->RemoveListener(m_triadListener.get());
    m_triadListener.reset();
    m_triadModifier.reset();
}

bool QVxCGTriadRecord::BuildTriad(const SmartPtr<ZOxSelectionSet>& selections, bool isOffset,
                                  const PkGeMatrix3d& offset)
{
    // A triad of the same kind stays as it is, with its value, and the new selections and the
    // offset are ignored. To stand on other picks it has to be removed first.
    if (m_triadModifier && m_isOffset == isOffset)
        return true;
    m_isOffset = isOffset;
    // From here on the old triad is gone and m_isOffset is changed, so a return of false leaves
    // the record without a triad; the tool then drops the record.
    RemoveTriad();

    const QVxCGTriadPicks picks(selections);
    if (isOffset) {
        const std::optional<PkGeMatrix3d> frame = GetOffsetTriadFrame(picks.plane);
        if (!frame)
            return false;
        StartOffsetTriad(*frame);
        // MoveTriad puts the triad at offset * frame, and GetOffset later forms offset * frame *
        // inverse of frame, which is the same offset again. This works because MoveTriad leaves
        // the original transform alone.
        if (m_tool.IsSectionViewCmd())
            MoveTriad(offset * *frame);
        else
            ApplyFirstValue(Zone::DragZ, 0, false);
    } else {
        const QVxCGPlaneData* edited =
            m_tool.IsDMUIEditingTool() ? m_tool.GetValueEntry().GetEditWorkPlaneData() : nullptr;
        const std::optional<QVxCGAngleTriadFrame> frame = GetAngleTriadFrame(picks, edited);
        if (!frame)
            return false;
        StartTriad(frame->start, Zone::RotateSphere, QVxTriadDisplayFlag::ShortArrows | QVxTriadDisplayFlag::AngleArc);
        m_triadModifier->SetPendingXformOfTriad(frame->pending);
        m_triadModifier->SetAngleScope(kFullTurn);
        // Both directions reach a full turn, the same range that SetUpEdit gives the field, so
        // that dragging and typing have the same limits.
        m_triadModifier->RestrictDragTo(Zone::RotateSphere, WAx::NotGreater, L"360.0 deg", WAx::NotLess, L"-360.0 deg",
                                        WAxTriadValueRestriction::Always);
        m_triadModifier->InternalName("AngleTriad");
        m_triadModifier->Initialize();
        // A new plane starts at a right angle, pi / 2, with notice; a distance starts at 0
        // without. The parameter of an edited plane takes precedence over both.
        ApplyFirstValue(Zone::RotateSphere, std::numbers::pi / 2, true);
    }
    ShowTriad();
    return true;
}

void QVxCGTriadRecord::StartOffsetTriad(const PkGeMatrix3d& frame)
{
    StartTriad(frame, Zone::DragZ,
               QVxTriadDisplayFlag::ShortArrows | QVxTriadDisplayFlag::Displacement | QVxTriadDisplayFlag::Ruler);
    m_triadModifier->InternalName("DistantTriad");
    m_triadModifier->Initialize();
}

void QVxCGTriadRecord::ShowTriad()
{
    m_triadModifier->CommandName(GetLayout());
    m_triadModifier->QuasiActivate();
    m_triadListener = std::make_unique<QVxTriadListener>();
    m_tool.GetCommand()->AddListener(m_triadListener.get(), true);
}

void QVxCGTriadRecord::MoveTriad(const PkGeMatrix3d& place)
{
    m_triadModifier->SetAppliedXformOfTriad(place);
    m_triadModifier->SetPendingXformOfTriad(place);
    m_triadModifier->UpdateTriadGraphics();
}

PkGeMatrix3d QVxCGTriadRecord::GetOffset() const
{
    return m_triadModifier
               ? m_triadModifier->GetPendingXformOfTriad() * m_triadModifier->GetOriginalXfromOfTriad().inverse()
               : PkGeMatrix3d::kIdentity;
}

void QVxCGTriadRecord::StartTriad(const PkGeMatrix3d& start, Zone::EHotZone zone, uint32_t flags)
{
    ZOxSceneDoc* document = m_tool.GetTargetDocument();
    m_triadModifier = std::make_unique<QVxTriadModifier>(std::make_unique<QVxWorkPlaneTriadModifierNotifier>(m_tool),
                                                         document, zone, 0, start, TQuRef<VOxGroupNode>(), true);
    m_triadModifier->SetTriadDisplayFlags(flags);
    if (QVxCGRequest::IsIPECommand(document))
        m_triadModifier->SetTriadDisplayFlags(QVxTriadDisplayFlag::InPlaceEditing);
}

// That of the edited plane, otherwise the given one.
void QVxCGTriadRecord::ApplyFirstValue(Zone::EHotZone zone, double value, bool notify)
{
    const TQuRef<KYxReal> parameter =
        m_tool.IsDMUIEditingTool() ? m_tool.GetValueEntry().GetEditWorkPlaneData()->GetParameter() : nullptr;
    // An equation is applied as text and not as its number, so that GetValueText can give back an
    // expression such as d0 / 2 instead of what it comes to. The bare value is used where there is
    // no equation.
    if (!parameter)
        m_triadModifier->ApplyDrag(value, zone, notify);
    else if (parameter->GetEquation().empty())
        m_triadModifier->ApplyDrag(parameter->GetValue(), zone, notify);
    else
        m_triadModifier->ApplyDrag(parameter->GetEquation(), zone, notify);
}

double QVxCGTriadRecord::GetValue() const
{
    // Without a triad the field is the only source. A missing field or a text that can't be parsed
    // counts as 0.
    if (!m_triadModifier) {
        const QVxMtbEditCtrl* edit = GetEdit();
        double value = 0;
        return edit && edit->ParseInputValue(GetTypedText(), value) ? value : 0;
    }
    return m_triadModifier->Impl()->GetValue(GetValueZone());
}

std::wstring QVxCGTriadRecord::GetValueText() const
{
    return m_triadModifier ? m_triadModifier->GetEquation(GetValueZone()) : GetTypedText();
}

Zone::EHotZone QVxCGTriadRecord::GetValueZone() const
{
    return m_isOffset ? Zone::DragZ : Zone::RotateSphere;
}

void QVxCGTriadRecord::ApplyOffset(double distance)
{
    if (m_triadModifier)
        m_triadModifier->ApplyDrag(distance, Zone::DragZ, true);
}

PkGePoint3d QVxCGTriadRecord::ActivePosition() const
{
    if (!m_triadModifier)
        return PkGePoint3d::kOrigin;
    return m_triadModifier->DimensionPosition(m_miniToolbar.get(), VOxSceneUtil::GetActiveView(),
                                              m_triadModifier->ActiveDimension());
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
        // A record that requires a triad refuses to show a toolbar alone. With m_requireTriad
        // false the toolbar stands by itself, and GetValue reads its field.
        if (m_requireTriad && !m_triadModifier)
            return false;
        m_miniToolbar = std::make_unique<QVxNonWAxMiniToolbar>(std::make_unique<QVxWorkPlaneQTMTBNotifier>(m_tool));
        m_miniToolbar->SetParentView(GetView()); // not over that of another document, where the user may be by now
        LoadLayout();
    }
    UpdateMiniToolbar();
    return true;
}

void QVxCGTriadRecord::LoadLayout()
{
    m_miniToolbar->LoadMiniToolbar(GetLayout());
    if (QVxMtbEditCtrl* edit = m_miniToolbar->RegisterRvec(GetValueItem()))
        SetUpEdit(*edit);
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
        if (!m_tool.IsSectionViewCmd())
            edit.SetDimFormatOverrideRequest(m_tool.GetValueEntry().GetDimFormatOverrideReq(true).get());
    } else {
        edit.SetExpectedUnit(*units.InstanceAngle());
        edit.SetEType(QVxRealEditCtrlBase::Angle);
        edit.SetMRUNames(GetLayout(), L"Angle");
        // In radians, from -2 pi to 2 pi: the same as the -360 to 360 degrees to which BuildTriad
        // restricts the drag.
        edit.SetLowerRange(-kFullTurn, true);
        edit.SetUpperRange(kFullTurn, true);
    }
    if (m_isOffset || m_tool.IsSectionViewCmd())
        edit.SetMouseWheelScrollStep(m_tool.GetMouseWheelScrollStep());
    edit.SetAllowParamRename(!m_tool.IsSectionViewCmd());
    if (m_tool.IsDMUIEditingTool()) {
        edit.SetParameter(m_tool.GetValueEntry().GetEditWorkPlaneData()->GetParameter());
        edit.SetToleranceRequest(m_tool.GetValueEntry().GetToleranceRequest(true).get());
    }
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
    // This call also fills in display and value. A text that can't take an imperial form ends the
    // user's choice as well: the override is cleared, so later values aren't converted either.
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
    // Without a triad GetValueText would just return what the field already holds, so an edited
    // plane brings its parameter's equation instead, or 0.0 where it has no parameter.
    if (!m_triadModifier && m_tool.IsDMUIEditingTool()) {
        const TQuRef<KYxReal> parameter = m_tool.GetValueEntry().GetEditWorkPlaneData()->GetParameter();
        text = parameter ? parameter->GetEquation() : L"0.0";
    }
    m_miniToolbar->SetItemInfo(GetValueItem(), Toolbar::ValueText, ApplyFormatOverrideToOffsetText(text));
    m_miniToolbar->SetItemInfo(GetValueItem(), Toolbar::HasFocus, true);
    m_miniToolbar->SetItemInfo(GetValueItem(), Toolbar::SelectsAll, true);
    // Comes after the text is set, because the tooltip is made from the field's text. The field
    // now holds the present value again, so the marking left by earlier bad input is lifted.
    ShowValidity(true);
    m_miniToolbar->ShowMiniToolbar();
    if (reposition)
        PlaceMiniToolbar();
}

// Never on the arrow: the place depends on the size that the toolbar has by now.
void QVxCGTriadRecord::PlaceMiniToolbar()
{
    if (!m_miniToolbar)
        return;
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
    if (m_triadModifier)
        place = m_triadModifier->DimensionClientPosition(m_miniToolbar.get(), view, m_triadModifier->ActiveDimension());
    // A view 801 pixels wide gives 400.5, which lround takes to 401; a plain cast would cut it to
    // 400.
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
    // The args must not be null, or the notifier would not pass the event on to ProcessQtMTBEvent.
    // There the item is none of the buttons, so it ends in OnClicked, and the continue flag
    // becomes false on the way.
    m_miniToolbar->GetNotifier()->NotifyOfEvent(ZOxMiniToolbarNotifier::Clicked, GetLayout(), GetValueItem(), &args);
}

bool QVxCGTriadRecord::ValidateQTMtbRVECValue(const std::wstring& text) const
{
    QVxMtbEditCtrl* edit = GetEdit();
    return edit && !text.empty() && edit->IsInputValueValid(text);
}

// True means that the field holds a valid text and that the triad, if there is one, has been given
// it, whether or not anything had to be applied. False means that the text is empty or invalid, or
// that there is no field, and nothing was changed. A caller whose preview has to follow must tell
// the tool itself.
bool QVxCGTriadRecord::TakeTypedValue()
{
    const std::wstring text = GetTypedText();
    if (!ValidateQTMtbRVECValue(text))
        return false;
    // The comparison uses the form in which UpdateMiniToolbar wrote the value. Against the bare
    // text of the triad, an untouched field with a chosen inch form would pass for typed input and
    // be applied again.
    if (text != ApplyFormatOverrideToOffsetText(GetValueText()))
        ApplyTypedValue(text);
    return true;
}

// The user may still hold the arrow.
void QVxCGTriadRecord::ApplyTypedValue(const std::wstring& text)
{
    if (!m_triadModifier)
        return;
    // A drag in progress takes the text through SilentDrag; otherwise ApplyDrag gets false and
    // gives no notice, which is why OnRvecCommitValue tells the tool afterwards.
    if (m_triadModifier->Impl()->IsDragging())
        m_triadModifier->SilentDrag(text, m_triadModifier->GetHotZone());
    else
        m_triadModifier->ApplyDrag(text, m_triadModifier->GetHotZone(), false);
}

bool QVxCGTriadRecord::IsButtonEnabled(const wchar_t* button) const
{
    bool isEnabled = false;
    return m_miniToolbar && m_miniToolbar->GetItemInfo(button, Toolbar::Enabled, isEnabled) && isEnabled;
}

void QVxCGTriadRecord::ShowValidity(bool isValid)
{
    // Needs a toolbar: UpdateMiniToolbar checks for it, and the other calls come from the
    // toolbar's own events. Disabling both buttons also blocks the Return key in
    // ProcessQtMTBEvent.
    m_miniToolbar->SetItemInfo(GetValueItem(), Toolbar::Invalid, !isValid);
    m_miniToolbar->SetItemInfo(Toolbar::OkButtonId, Toolbar::Enabled, isValid);
    m_miniToolbar->SetItemInfo(Toolbar::ContinueButtonId, Toolbar::Enabled, isValid);
    if (m_tool.IsDMUIEditingTool())
        m_miniToolbar->SetItemInfo(GetValueItem(), Toolbar::Tooltip, GetRVECTooltip(GetTypedText(), isValid));
}

std::wstring QVxCGTriadRecord::GetRVECTooltip(const std::wstring& text, bool isValid) const
{
    QVxMtbEditCtrl* edit = GetEdit();
    const TQuRef<KYxReal> parameter = m_tool.GetValueEntry().GetEditWorkPlaneData()->GetParameter();
    const std::wstring name = parameter ? parameter->GetName() : std::wstring();
    if (text.empty())
        return JAxUtil::LoadJAxMessage(MSG_CG_NO_VALUE) + L" : " + name;
    double value = 0;
    // The text is parsed only if there is a field and the text is valid. If one of these steps
    // fails, the field's own tooltip is shown, or none without a field.
    if (!edit || !isValid || !edit->ParseInputValue(text, value))
        return edit ? std::wstring(edit->GetToolTipText()) : std::wstring();
    return (name.empty() || name == L"-1" ? L"??" : name) + L" = " +
           KYxUnitUtil::ConvertAndDisplayDouble(edit->GetUnitContext(), nullptr, edit->GetExpectedUnit(), value);
}

// A value that was typed moves the triad and the preview.
void QVxCGTriadRecord::OnRvecCommitValue(const std::wstring& text)
{
    const bool isValid = ValidateQTMtbRVECValue(text);
    if (isValid) {
        // The triad moves first, since the toolbar is placed at the triad's value and the tool
        // reads the value back from the triad. Invalid text leaves triad and preview where they
        // were and just marks the field.
        ApplyTypedValue(text);
        PlaceMiniToolbar();
        TellValueChanged(m_tool);
    }
    ShowValidity(isValid);
}

void QVxCGTriadRecord::ProcessQtMTBEvent(ZOxMiniToolbarNotifier::EEventType type, const std::wstring& item,
                                         const ZOxMiniToolbarNotifier::EventArgs& args)
{
    // The tool may end by these: it hears of them when the toolbar is done with its event.
    const auto accept = [&] { PostCommand(&m_tool, DIALOG_CONFIRMED); };
    const auto cancel = [&] { PostCommand(&m_tool, DIALOG_CANCELLED); };

    switch (type) {
    case ZOxMiniToolbarNotifier::Clicked:
        // Any click in the toolbar, even one into the field, ends the commands that interrupt this
        // one, before a confirmation or cancellation posted below can be handled.
        if (ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument(); document->UI()->NumStackedCommands() > 1)
            document->UI()->TerminateInterruptContexts();
        m_tool.SetContinues(item == Toolbar::ContinueButtonId);
        if (item == Toolbar::OkButtonId || item == Toolbar::ContinueButtonId)
            accept();
        else if (item == Toolbar::CancelButtonId)
            cancel();
        else
            OnClicked(item);
        break;
    case ZOxMiniToolbarNotifier::Changed:
        OnChecked(item);
        break;
    case ZOxMiniToolbarNotifier::TextChanged:
        // While the user types, only the marking changes; the triad and the preview wait for
        // OnRvecCommitValue.
        ShowValidity(ValidateQTMtbRVECValue(args.text));
        break;
    case ZOxMiniToolbarNotifier::KeyPressed:
        // Invalid text has disabled both buttons, so Return does nothing then, while Escape
        // cancels whatever the field holds.
        if (args.key == VK_ESCAPE)
            cancel();
        else if (args.key == VK_RETURN &&
                 (IsButtonEnabled(Toolbar::OkButtonId) || IsButtonEnabled(Toolbar::ContinueButtonId)))
            accept();
        break;
    default:
        break;
    }
}
