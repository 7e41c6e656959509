// A command that makes a sketch on a work plane or a flat face, and enters it.
#include "Areas.h"
#include "KU/SelectionSetMgr.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Document/Resources.h"
#include "QvSrv/WorkFeature/CGRequest.h"
#include "QvSrv/WorkFeature/CGRequestBuilder.h"
#include "QvSrv/WorkFeature/ReferenceUtil.h"
#include "QvVoObjects/PathUtil.h"
#include "Scene/Part/EditTargetFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Selector/SelectorState.h"
#include "Scene/Work/WorkFeatureFilter.h"
#include "Sketch/Resources.h"
#include "Sketch/SketchEdit.h"
#include "Util/BrowserFolderUtil.h"
#include "Util/ModelingChange.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOUI/Browser/BrowserView.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "ZOUI/MenuContext.h"

namespace {
// Makes the sketch as one change of the document. The defaults let DECLARE_DYNCREATE make an empty
// request, whose members ExchangeArguments then fills. The caller fetches the result with
// GetSketch once the request has succeeded.
class NewSketchRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(NewSketchRequest)

public:
    explicit NewSketchRequest(const KYxWorkReference& support = {}, const QVxCGInputPlace& place = {})
        : ZOxChangeRequest(MSG_NEW_SKETCH, TQU_CHANGES_MODEL), m_support(support), m_place(place)
    {
    }

    // Null until _Execute has come as far as creating the sketch.
    const TQuRef<KYxPlanarSketch>& GetSketch() const { return m_sketch; }

    JAxResult _Execute(ZOxSceneDoc* document) override
    {
        // A request made without arguments has no node, and ends here as well.
        const TQuRef<KYxComponent> component = KYxComponent::Of(document->GetTQuDb());
        if (!component || !m_support.node)
            return JAxResult(MSG_QV_OBJECT_GONE);
        KYxWorkReference support = m_support; // the transcript tells what was picked
        // Must come before Create, which takes the support as Refer leaves it. An error returns
        // before there is a sketch.
        if (const JAxResult error = m_place.Refer(component, support); error.IsError())
            return error;
        return KYxPlanarSketch::Create(component, support, &m_sketch);
    }

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override
    {
        arguments(L"Support", m_support.node);
        arguments.Optional(L"Face", m_support.entity);
        m_place.ExchangeArguments(arguments);
    }

private:
    KYxWorkReference m_support; // of the component to which the pick belongs
    QVxCGInputPlace m_place;
    TQuRef<KYxPlanarSketch> m_sketch;
};

IMPLEMENT_CHANGE_REQUEST(NewSketchRequest, ZOxChangeRequest, L"NewSketch")

void AddPlanes(ZOxSelectionFilter& filter, const ZOxEditContext& context)
{
    // The picking state and the context menu both fill their filters here, so that what can be
    // picked and what brings up the menu entry stay the same.
    filter.Add(MakeCounted<QIxFaceFilter>(QIxFaceFilter::Plane | QIxFaceFilter::SurfaceBodies |
                                          QIxFaceFilter::CompositeBodies));
    filter.Add(MakeCounted<QVxWorkplaneFilter>());
    filter.Add(MakeCounted<QVxDisallowOtherInstancesOfEditTargetFilter>(nullptr, context.GetScenePath()));
}

// Lets the user pick one plane into the selection set that NewSketchCmd has given it.
class PickPlaneState : public QVxSelectorState
{
public:
    // Filter and flags have to be set before the base class activates, because with
    // UsePreSelection that call may already take what was selected and finish. The browser is then
    // left alone.
    YUxEventTarget* OnActivate() override
    {
        // The state is activated again with each run of the command. Without this the filters
        // would pile up.
        m_planes.Clear();
        AddPlanes(m_planes, *GetEditContext());
        SetFilter(&m_planes);
        SetFlags(SelectOne | UsePreSelection);
        SetStatusText(MSG_PICK_SKETCH_PLANE);
        YUxEventTarget* target = QVxSelectorState::OnActivate();
        if (!IsFinished())
            ShowPlanesInBrowser();
        return target;
    }

private:
    // A part without anything in it shows none in the view.
    void ShowPlanesInBrowser() const
    {
        // May be null, which the loop tests. The component is not tested: the command is only
        // added to documents that have one.
        ZOxBrowserView* browser = QVxBrowserFolderUtil::GetBrowserView(GetActiveDocument());
        const TQuRef<KYxComponent> component = KYxComponent::Of(GetDocument()->GetTQuDb());
        const VOxScenePath path = SketchEdit::GetPathToComponent(*GetDocument());
        for (const TQuRef<KYxGeometry3>& feature : component->GetOriginFeatures())
            if (browser && TQuRefCast<KYxPlane>(feature))
                browser->EnsureVisibleItem(QVxPathUtil::FindBrowserPath(path, feature));
    }

    // SetFilter gets its address, so it has to live as long as the state.
    ZOxSelectionFilter m_planes;
};

// Runs from pick to sketch: OnActivate lends a fresh selection set to m_state, the state fills it,
// and OnTerminate takes the pick out and hands it to MakeSketch. The update handler and the
// context menu share CanMake.
class NewSketchCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit NewSketchCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    SmartPtr<ZOxSelectionSet> GetSelectionSet() override { return m_state.GetSelectionSet(); }
    ZOxSelectionFilter* GetSelectionFilter() override { return m_state.GetFilter(); }
    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    void OnActivate() override
    {
        // Added under a name to the manager of the active document. OnTerminate removes it under
        // the same name, so the two calls must stay a pair.
        m_picked = GetActiveDocument()->GetSelectionSetMgr()->Add(kSelectionSet);
        m_state.SetSelectionSet(m_picked);
    }
    void OnTerminate(int64_t reason) override
    {
        // Any reason but 0 drops the pick and makes nothing. The smart pointer keeps the selection
        // alive when its set is removed below.
        const SmartPtr<ZOxSelection> plane = reason == 0 ? m_picked->GetFirst() : nullptr;
        GetActiveDocument()->GetSelectionSetMgr()->Remove(kSelectionSet, m_picked);
        m_state.SetSelectionSet(nullptr);
        m_picked = nullptr;
        // Comes last, when the set is removed and the state has let go of it, since MakeSketch
        // changes the document and enters the sketch.
        if (plane)
            MakeSketch(plane);
    }

private:
    static constexpr wchar_t kSelectionSet[] = L"SketchPlaneSelectionSet";

    void MakeSketch(const SmartPtr<ZOxSelection>& plane)
    {
        // What cannot be turned into a reference with a node ends the command without a message.
        const KYxWorkReference support = QVxReferenceUtil::MakeReference(plane);
        if (!support.node)
            return;
        // The input place is worked out for the component that owns the picked node, which need
        // not be that of the document. The request's Refer call then gets the component of the
        // document.
        const auto request = MakeCounted<NewSketchRequest>(
            support, QVxCGRequestBuilder::GetInputPlace(plane, KYxComponent::Of(*support.node)));
        // The sketch is entered only after the request has succeeded, for GetSketch may be null
        // otherwise. The box of the picked plane goes along to the view.
        if (GetDocument()->ProcessChangeRequest(*request).IsOk())
            SketchEdit::Enter(request->GetSketch(), {}, SketchEdit::EView::Turns,
                              VOxToSceneSelection(plane)->BoundingBox());
    }
    // The document must be the active one, have no sketch open, and allow changes of the model.
    bool CanMake() const
    {
        return GetDocument() == KAxDocUtil::GetActiveServerDocument() && !SketchEdit::IsOpen(*GetDocument()) &&
               IsModelingChangeAllowed(*GetDocument());
    }
    void OnUpdate(CCmdUI* ui)
    {
        // The base class decides first. CanMake can then only disable, and does not enable what
        // the base class has turned off.
        OnUpdateCommand(ui);
        if (!CanMake())
            ui->Enable(FALSE);
    }
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender)
    {
        // A filter of its own, because that of m_state is filled only once the command is
        // activated.
        ZOxSelectionFilter planes;
        AddPlanes(planes, *GetEditContext());
        const SmartPtr<ZOxSelectionSet>& selected = extender->GetSelectionSet();
        // The count is tested before GetFirst, so an empty selection is not asked for its first
        // member. Two selected planes bring no entry either.
        if (CanMake() && selected->GetCount() == 1 && planes.Qualify(selected->GetFirst()))
            extender->GetMenuContext()->AppendMenuResource(IDM_NEW_SKETCH);
        return 0;
    }

    PickPlaneState m_state;
    // Holds the address of m_state, so it is declared after it and destroyed before it.
    ZOxTargetStateResolver m_resolver{&m_state};
    SmartPtr<ZOxSelectionSet> m_picked; // while it runs
};

BEGIN_MESSAGE_MAP(NewSketchCmd, ZOxDocStateCmd)
ON_COMMAND(ID_NEW_SKETCH, OnCommand)
ON_UPDATE_COMMAND_UI(ID_NEW_SKETCH, OnUpdate)
ON_FRAMEWORK_EVENT(ZOX_MENU_FIRST, OnExtendContextMenu)
END_MESSAGE_MAP()

const CommandArea newSketchCommand([](ZOxSceneDoc* document) {
    // Documents without a component get no command. PickPlaneState relies on this.
    if (KYxComponent::Of(document->GetTQuDb()))
        document->UI()->AddCommand(std::make_unique<NewSketchCmd>(document));
});
} // namespace
