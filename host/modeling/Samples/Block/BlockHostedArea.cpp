// A command that joins a block to a face. Its options stand in a panel: a select button for the face, and a field for
// the height, which may name parameters.
#include "Control/Dimension/RVECController.h"
#include "Control/Hosted/RealEditContext.h"
#include "Control/Hosted/UIMCommand.h"
#include "Control/Hosted/UIMDialog.h"
#include "Control/Hosted/UIMDialogState.h"
#include "Control/Hosted/UIMRealEditCtrl.h"
#include "Control/Hosted/UIMSelectButton.h"
#include "KU/SelectionFilter.h"
#include "KU/SelectionSetMgr.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "Samples/Block/BlockCommands.h"
#include "Samples/Block/BlockRequest.h"
#include "Samples/Block/Resources.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Selector/CmdSelectorState.h"
#include "Vy-Qoj/Geometry.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "ky/Component/Component.h"

namespace {
// The name under which OnActivate hands the face set to the selection set manager. OnTerminate
// must remove it by the same name.
constexpr wchar_t kFaceSet[] = L"BlockFace";

// Of a face that looks upwards.
std::optional<PkGePoint3d> GetMiddle(const SmartPtr<ZOxSelection>& selection)
{
    // A selection that is no face leaves picked null, and the test of picked comes first so that
    // Face() is not called through it.
    const auto picked = DynamicCast<QIxFaceSelectionBase>(selection);
    PkGePoint3d middle;
    const bool looksUp = picked && vyx::plane_normal(picked->Face()).isEqualTo(PkGeVector3d::kZAxis);
    // The return value tells whether middle was filled, so the point counts only when it is true.
    // A face whose normal is (0, 0, -1) has already failed by then and gives nullopt.
    return looksUp && vyx::planar_face_property(picked->Face(), middle) ? std::optional(middle) : std::nullopt;
}

// The step that picks the face. It holds one face at a time in a set of its own, and a new pick
// replaces the old one. The panel and the confirming state read that set.
class FaceStep : public QVxCmdSelectorState
{
public:
    explicit FaceStep(ZOxSelectionFilter* filter)
        : QVxCmdSelectorState(MakeCounted<ZOxSelectionSet>(), filter, SelectOne | ReplaceOnPick)
    {
    }

    YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                             const SmartPtr<ZOxSelectionSet>& highlight) override
    {
        // A face for which GetMiddle gives nothing is answered with an empty status and does not
        // reach the base class, so it does not get into the set.
        return GetMiddle(candidate) ? QVxCmdSelectorState::OnSelect(candidate, highlight) : YUxTargetStatus();
    }
};

// The panel decides when OK is enabled. It watches both the field, through OnItemChanged, and the
// set of the face step, through the observer methods, because either can make the input
// incomplete.
class HostedBlockPanel : public QVxUIMDialog, private ZOxSelectionSetObserver
{
public:
    HostedBlockPanel(CCmdTarget* target, FaceStep& face)
        : QVxUIMDialog(L"Block", IDD_BLOCK_HOSTED, target), m_face(face)
    {
        RegisterFactory(QVxUIMSelectButtonFactory::Get());
        DescribeItem(IDC_BLOCK_FACE, JEVxItemClass::SelectButton, L"face that looks up");
        DescribeItem(IDC_BLOCK_HEIGHT, JEVxItemClass::RealEdit, L"Height");
        // The step must exist by now, as its set is asked for in this constructor. The window is
        // created later, in OnActivate.
        m_face.GetSelectionSet()->AddObserver(this);
    }
    // Closes while the overrides of this class still work, which the destructor of the base could
    // no longer count on.
    ~HostedBlockPanel() override { Close(); }

    // Looks the control up at each call. It can be null, so ShouldEnableOKApply tests it before
    // use.
    QVxUIMRealEditCtrl* GetHeight() const { return QVxUIMRealEditCtrl::FromWindow(GetItem(IDC_BLOCK_HEIGHT)); }

    void PostCreated() override
    {
        // The cast to a reference throws if the item is not a select button, so the item must stay
        // described as one in the constructor.
        auto& button = dynamic_cast<QVxUIMSelectButton&>(*GetItem(IDC_BLOCK_FACE));
        button.SetSelectorState(&m_face);
        button.SetAllowActivationByState(true);

        const TQuRef<KYxFragment> fragment = KYxComponent::Of(GetDocumentHandle()->GetTQuDb())->GetFragment();
        // The unit is 0.001 of a metre, thus a millimetre. The fragment gives the field its
        // parameters and units, so this comes before the range and the first value are set.
        QVxRealEditContext::Initialize(dynamic_cast<JEVxRealEditWnd*>(GetItem(IDC_BLOCK_HEIGHT)), fragment,
                                       fragment->GetUnitManager(), KYxUnitSimple(KYxUnitSimple::Metre, 0.001),
                                       QVxRealEditCtrlBase::Length);
        // The limit itself is excluded: 0 mm fails IsRangeValid and OK stays disabled.
        GetHeight()->SetLowerRange(0, false);
        GetHeight()->SetValue(CString(L"10 mm"));
    }

    bool ShouldEnableOKApply() override
    {
        // The number is not used. What counts is whether the text can be evaluated, for instance
        // whether a parameter that it names exists.
        double height = 0;
        return !m_face.GetSelectionSet()->IsEmpty() && GetHeight() && GetHeight()->GetValueAsReal(height) &&
               GetHeight()->IsRangeValid();
    }
    void OnItemChanged(JEVxWnd&, UINT) override { UpdateOKApply(); }
    std::span<const QVxDialogContextualCommandPair> GetContextualCommands() const override
    {
        // Static because the returned span only points to the array. A local array would be gone
        // when the caller reads it.
        static constexpr QVxDialogContextualCommandPair kCommands[] = {{IDOK, ZOX_CONTEXTUAL_OK, true, 0}};
        return kCommands; // Enter in the view
    }

private:
    // A face may come or go alone or with a whole set. The four overloads do the same, so OK
    // follows the selection either way.
    void OnAdd(SmartPtr<ZOxSelectionSet>) override { UpdateOKApply(); }
    void OnAdd(SmartPtr<ZOxSelection>) override { UpdateOKApply(); }
    void OnRemove(SmartPtr<ZOxSelectionSet>) override { UpdateOKApply(); }
    void OnRemove(SmartPtr<ZOxSelection>) override { UpdateOKApply(); }

    FaceStep& m_face;
};

// Joins the parts of the command. The panel has this state as its target, so its events arrive
// through the message map: confirming sends a request, cancelling ends the command, and a wish for
// a measured value runs the controller.
class HostedBlockState : public QVxUIMComplexState
{
    DECLARE_MESSAGE_MAP()

public:
    explicit HostedBlockState(QVxUIMCommand* owner) : QVxUIMComplexState(owner)
    {
        // The filter lets planar faces through. Whether one looks upwards is tested afterwards, in
        // FaceStep::OnSelect.
        m_filter.Add(MakeCounted<QIxFaceFilter>(QIxFaceFilter::Plane));
        m_valueFromView.SetNonRVECTarget(this);
        m_valueFromView.SetFinishOnSatisfied(true);
    }

    YUxEventTarget* OnActivate() override
    {
        // The window handle is null until the first activation. A later one must neither add the
        // set again nor create a second panel.
        if (!m_panel.m_hWnd) {
            GetSelectionSetMgr()->Add(kFaceSet, m_face.GetSelectionSet()); // so that the user sees it
            m_panel.Create();
            // Must follow Create, since GetHeight looks for a control in the window.
            m_valueFromView.SetRVEC(m_panel.GetHeight());
        }
        return QVxUIMComplexState::OnActivate();
    }
    void OnTerminate(int64_t reason) override
    {
        // The base ends its work first, while the panel and the face set are still in place.
        QVxUIMComplexState::OnTerminate(reason);
        m_panel.Close();
        GetSelectionSetMgr()->Remove(kFaceSet, m_face.GetSelectionSet());
    }
    ZOxState* OnPreviousState(ZOxState*) override { return nullptr; }

private:
    void OnConfirmed()
    {
        // The middle is computed on confirmation and not kept from the pick. If a condition fails
        // here, the command goes on with its panel open.
        const std::optional<PkGePoint3d> middle = GetMiddle(m_face.GetSelectionSet()->GetFirst());
        if (!middle || !m_panel.ShouldEnableOKApply())
            return;
        // A model unit is 10 mm, so 0.5 is half the width: a middle of (4, 3, 2) gives the corner
        // (3.5, 2.5, 2). Whoever changes the width must change both numbers. The height goes on as
        // text, so that names of parameters survive.
        const Block block{*middle - PkGeVector3d(0.5, 0.5, 0), L"10 mm", m_panel.GetHeight()->GetValueAsString()};
        const bool isDone =
            GetDocument()->ProcessChangeRequest(*MakeCounted<BlockRequest>(std::vector<Block>{block})).IsOk();
        if (isDone)
            GetCommand()->GetEventContext()->Finish(yux::kDone);
        else
            OnPostExecuteRequest(false, true); // the user may try again
    }
    // Sends no request, so cancelling leaves the model as it was.
    void OnCancelled() { GetCommand()->GetEventContext()->Finish(yux::kCancel); }
    void OnControllerWanted() { Run(m_valueFromView); }

    // The order of these members matters. The step takes the address of the filter, and the panel
    // asks the step for its set while it is being constructed, so each must be declared before its
    // user.
    ZOxSelectionFilter m_filter;
    FaceStep m_face{&m_filter};
    QVxRVECController m_valueFromView{true}; // the height that the user measures, or touches as a dimension
    HostedBlockPanel m_panel{this, m_face};
};

BEGIN_MESSAGE_MAP(HostedBlockState, QVxUIMComplexState)
ON_FRAMEWORK_EVENT(DIALOG_CONFIRMED, OnConfirmed)
ON_FRAMEWORK_EVENT(DIALOG_CANCELLED, OnCancelled)
ON_FRAMEWORK_EVENT(RVEC_CONTROLLER_WANTED, OnControllerWanted)
END_MESSAGE_MAP()

class HostedBlockCmd : public QVxUIMCommand
{
public:
    using QVxUIMCommand::QVxUIMCommand;

    YUxTargetResolver* GetResolver() override { return &m_resolver; }

private:
    // The resolver points to the state, so the command owns both and they live equally long.
    HostedBlockState m_state{this};
    ZOxTargetStateResolver m_resolver{&m_state};
};
} // namespace

std::unique_ptr<ZOxCommand> MakeBlockHostedCmd(ZOxSceneDoc* document)
{
    return std::make_unique<HostedBlockCmd>(document);
}
