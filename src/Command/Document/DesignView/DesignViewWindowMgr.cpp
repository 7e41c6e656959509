/*
 * Fills the list from the design views of the active document and turns edits into change
 * requests. Requests go through ProcessForUser; Follower then sees a new change count and
 * schedules Update, which calls PopulateList if the list is visible, no cell is being edited and
 * what it shows is out of date. Row n of the list belongs to m_rows[n], and both are rebuilt
 * together with the thumbnails. The last part translates between cameras and named orientations,
 * by the sides of the document where it has them and by fixed ones otherwise.
 */
#include "Command/Document/DesignView/DesignViewWindowMgr.h"

#include "Command/Document/DesignView/DesignViewListCtrl.h"
#include "Command/Document/DesignView/Resources.h"
#include "JAx/Async.h"
#include "JAx/Message.h"
#include "KU/LocalStylesManager.h"
#include "QvSrv/Document/AnnotationUtils.h"
#include "QvSrv/Document/DesignViewRequests.h"
#include "QvSrv/Document/LODUtil.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VO/ZoomSceneUtil.h"
#include "ZOSrv/AppEvent.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Previewer.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/DockableWindowManager.h"
#include "ky/Part/Appearances.h"

const std::wstring QVxDesignViewWindowMgr::c_sDesignViewsWndName = L"DesignViews";

namespace {
constexpr int kThumbnailSize = 72;

QojDockablePane* FindPane()
{
    return ZOxDockableWindowManager::GetDockableWindowByInternalName(QVxDesignViewWindowMgr::c_sDesignViewsWndName);
}

bool ProcessForUser(ZOxSceneDoc* document, ZOxChangeRequest& request)
{
    // The false travels back through the manager to the list, which then leaves its cell or active
    // row as it was. A temporary request passed here lives until the whole calling expression has
    // ended.
    if (!document || document->ProcessChangeRequest(request).IsError())
        return false;
    document->UpdateViews();
    return true;
}
} // namespace

// --- Following the design views --------------------------------------------------------------------------------------

class QVxDesignViewWindowMgr::Follower : private TQuTxnObserver, private TQuObjectObserver, private JAxQOxAsyncSupport
{
public:
    explicit Follower(QVxDesignViewWindowMgr& manager) : m_manager(manager)
    {
        constexpr uint64_t events =
            TQuEventMask(ZOxAppEvent::DocumentActivated) | TQuEventMask(ZOxAppEvent::DocumentCloses);
        TQuNotifier::NotifyOnEventTo(KAxApp::Get(), *this, events & kAfterChange);
    }

    // Whether there is something else to show than the last time.
    bool HasNews() const { return HasOtherDocument() || m_changes != ZOxRepresentation::GetChangeCount(); }
    bool HasOtherDocument() const { return m_document != GetShownDocument(); }
    void TakeNews()
    {
        m_document = GetShownDocument();
        m_changes = ZOxRepresentation::GetChangeCount();
    }

    void Schedule()
    {
        // Many changes in a row cost one update: exchange sets the flag and returns its old value,
        // so of five calls before the worker runs only the first starts one.
        if (std::exchange(m_isScheduled, true))
            return;
        const auto update = [this] {
            // Reset before Update, so that a change made during Update can schedule another one.
            m_isScheduled = false;
            m_manager.Update();
        };
        JAxAsyncProvider::StartAsyncWorker(update, {this});
    }

private:
    void OnPostCommit(const TQuTxn&) override { Look(); }
    void OnPostAbort(uint32_t) override { Look(); }
    void OnPostUndo(const TQuTxn&) override { Look(); }
    void OnPostRedo(const TQuTxn&) override { Look(); }
    bool OnEvent(TQuEvent&) override
    {
        // Another document may become active without a new change count, so counts are not
        // compared here as in Look. Update finds the difference through HasOtherDocument.
        Schedule();
        return false;
    }

    void Look()
    {
        if (m_changes != ZOxRepresentation::GetChangeCount())
            Schedule();
    }
    static uint64_t GetShownDocument()
    {
        // A serial number is kept instead of a pointer, so nothing refers to a document that has
        // closed meanwhile. 0 stands for no document.
        const ZOxSceneDoc* active = KAxDocUtil::GetActiveDocument();
        return active ? active->GetSerial() : 0;
    }

    QVxDesignViewWindowMgr& m_manager;
    uint64_t m_document = 0, m_changes = 0; // that the list shows
    bool m_isScheduled = false;
};

// --- The pane --------------------------------------------------------------------------------------------------------

QVxDesignViewWindowMgr::QVxDesignViewWindowMgr() : m_follower(std::make_unique<Follower>(*this)) {}

QVxDesignViewWindowMgr::~QVxDesignViewWindowMgr()
{
    // Done in the body, while m_follower still exists: it is declared last and so destroyed first,
    // and the list reaches it through OnListPainted and Update.
    DestroyDesignViewWindow();
}

bool QVxDesignViewWindowMgr::HasList() const
{
    // The window can be gone while the control object is still there, so both are tested.
    return m_list && m_list->m_hWnd;
}

void QVxDesignViewWindowMgr::ShowDesignViewWindow(bool toggle)
{
    if (QojDockablePane* pane = FindPane()) {
        // With toggle set, a pane that is the active tab is hidden and any other is shown. Without
        // it the pane is hidden.
        pane->Show(toggle && !pane->IsActiveTab());
        return;
    }
    QojDockablePane* pane = ZOxDockableWindowManager::AddDockableWindow(
        c_sDesignViewsWndName, JAxUtil::LoadJAxMessage(MSG_DESIGN_VIEWS_TITLE));
    if (!pane)
        return;
    pane->SetDockingState(QojDockablePane::Left);
    pane->SetWidth(250);
    pane->SetHeight(500);
    m_list = std::make_unique<QVxDesignViewListCtrl>(this);
    constexpr DWORD style =
        WS_CHILD | WS_VISIBLE | WS_TABSTOP | WS_BORDER | LVS_REPORT | LVS_SINGLESEL | LVS_EDITLABELS;
    if (m_list->Create(style, CRect(), pane, IDC_DESIGN_VIEWS)) {
        // InitializeList does nothing without a window, so it has to come after Create.
        InitializeList();
        pane->AddChildWindow(m_list.get());
    }
}

void QVxDesignViewWindowMgr::DestroyDesignViewWindow()
{
    // Once this has run HasList is false, so a second call, such as the one from the destructor,
    // removes nothing. The control object goes last, after its window.
    if (HasList()) {
        m_list->DeleteAllItems();
        m_list->DestroyWindow();
        ZOxDockableWindowManager::RemoveDockableWindow(c_sDesignViewsWndName);
    }
    m_list.reset();
}

void QVxDesignViewWindowMgr::SetMinWindowSize(bool isVertical)
{
    // Docked vertically, 90 leaves room for a picture of 72. Otherwise 480 holds the three columns
    // of 150, 100 and 150, together 400. The height is 240 for both.
    if (auto* pane = HasList() ? dynamic_cast<QojDockablePane*>(m_list->GetParent()) : nullptr)
        pane->SetMinSize({isVertical ? 90 : 480, 240});
}

// --- The list --------------------------------------------------------------------------------------------------------

void QVxDesignViewWindowMgr::InitializeList()
{
    if (!HasList())
        return;
    m_thumbnails.DeleteImageList();
    m_thumbnails.Create(kThumbnailSize, kThumbnailSize, ILC_COLOR24, 0, 1);
    // The same pictures serve the report and the icon view, so switching between them needs no
    // refill.
    m_list->SetImageList(&m_thumbnails, LVSIL_SMALL);
    m_list->SetImageList(&m_thumbnails, LVSIL_NORMAL);

    std::vector<std::wstring> scales;
    for (const auto& [value, label] : GetPredefinedAnnoScales())
        scales.push_back(label);
    // The hidden column comes first, at 0, so that the others get 1, 2 and 3 as in EColumn.
    // Another order would put texts and editors in the wrong columns.
    m_list->InsertHiddenLabelColumn();
    m_list->InsertColumnTrait(JAxUtil::LoadJAxMessage(MSG_DESIGN_VIEW_NAME_TITLE), 150, CGridListCtrlEx::TextEditor);
    m_list->InsertColumnTrait(JAxUtil::LoadJAxMessage(MSG_ANNOTATION_SCALE_TITLE), 100, CGridListCtrlEx::ComboEditor,
                              std::move(scales));
    m_list->InsertColumnTrait(JAxUtil::LoadJAxMessage(MSG_ORIENTATION_TITLE), 150, CGridListCtrlEx::ListEditor,
                              GetOrientationNames());
    PopulateList();
    m_list->SetCellMargin(1.2); // now it knows how high the pictures are
}

void QVxDesignViewWindowMgr::Invalidate()
{
    // Cleared even without a list, so that GetDesignView returns no view from an earlier filling.
    m_rows.clear();
    if (!HasList())
        return;
    m_list->DeleteAllItems();
    // Emptied along with the rows, so that the next picture gets index 0 again and pictures do not
    // pile up with each refill.
    while (m_thumbnails.GetImageCount() > 0)
        m_thumbnails.Remove(0);
}

void QVxDesignViewWindowMgr::PopulateList()
{
    if (!HasList())
        return;
    // Taken before the early return below, or a list that stays empty would find news at each
    // paint.
    m_follower->TakeNews();
    Invalidate();
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    if (!QVxLODUtil::IsModelStateOperationSupport(document))
        return m_list->SetActiveViewRow(-1);
    int activeRow = -1;
    for (const TQuRef<ZOxDesignView>& view : ZOxDesignView::GetAll(*document)) {
        // The count before the insertion is the row this view is about to get.
        if (view->IsActive())
            activeRow = m_list->GetItemCount();
        InsertDesignView(view, m_list->GetItemCount());
    }
    // This row has no entry in m_rows. With three views it is row 3 while m_rows has size 3, so
    // GetDesignView returns an empty reference for it.
    const int last = m_list->InsertItem(m_list->GetItemCount(), JAxUtil::LoadJAxMessage(MSG_NEW_DESIGN_VIEW_ROW));
    m_list->SetItemText(last, QVxDesignViewListCtrl::Name, JAxUtil::LoadJAxMessage(MSG_NEW_DESIGN_VIEW_ROW));
    CBitmap picture;
    picture.LoadBitmap(IDB_NEW_DESIGN_VIEW);
    const int image = m_thumbnails.Add(&picture, nullptr);
    // The report shows the Name column and the icon view shows column 0, so text and picture are
    // set for both.
    m_list->SetCellImage(last, QVxDesignViewListCtrl::Name, image);
    m_list->SetCellImage(last, 0, image);
    m_list->SetActiveViewRow(activeRow);
    // If previews for the pictures have raised the change count, say from 40 to 43, HasNews would
    // otherwise stay true, and each paint would schedule another filling.
    m_follower->TakeNews(); // the pictures were none
}

void QVxDesignViewWindowMgr::Update()
{
    // The edited cell belongs to the document that was shown before, so the edit ends first when
    // another one is active. Changes within the same document wait for OnEditEnded.
    if (HasList() && m_list->IsEditing() && m_follower->HasOtherDocument())
        m_list->EndEditCell(TRUE);
    // The row of an open editor must stay what it is. While nobody sees the list, its pictures would be drawn in vain.
    if (HasList() && !m_list->IsEditing() && m_list->IsWindowVisible() && m_follower->HasNews())
        PopulateList();
}

void QVxDesignViewWindowMgr::OnListPainted()
{
    // Scheduled rather than done here, since filling deletes the rows that are just being painted.
    if (m_follower->HasNews())
        m_follower->Schedule();
}

bool QVxDesignViewWindowMgr::InsertDesignView(const TQuRef<ZOxDesignView>& view, int index)
{
    if (!HasList())
        return false;
    // With three views and the row for a new one the count is 4, so −1 inserts at row 3 and pushes
    // that last row to 4.
    const int row = m_list->InsertItem(index < 0 ? m_list->GetItemCount() - 1 : index, view->GetName());
    if (row < 0)
        return false;
    // Goes in at the same place as the row, which keeps m_rows[n] in step with row n.
    m_rows.insert(m_rows.begin() + std::min<size_t>(row, m_rows.size()), view);
    m_list->SetItemText(row, QVxDesignViewListCtrl::Name, view->GetName());
    SetThumbnail(view, row);
    bool isDefault = false;
    std::wstring scale;
    const double value = GetDesignViewAnnoScale(view, isDefault);
    FormatAnnoScaleText(scale, value, isDefault);
    m_list->SetItemText(row, QVxDesignViewListCtrl::Scale, scale);
    m_list->SetItemText(row, QVxDesignViewListCtrl::Orientation,
                        OrientationTypeName(GetDesignViewOrientationType(view)));
    return true;
}

// Whether the model looks as it would if the view were active.
static bool IsSeenNow(const ZOxSceneDoc& document, const ZOxDesignView& view)
{
    const TQuRef<ZOxDesignView> active = ZOxDesignView::GetActiveDesignView(document);
    return !active || view.IsActive() ||
           (view.GetHiddenBodies() == active->GetHiddenBodies() && !KYxAppearances::FindKept(view));
}

void QVxDesignViewWindowMgr::SetThumbnail(const TQuRef<ZOxDesignView>& view, int row)
{
    ZOxSceneDoc* document = KAxDocUtil::DocumentOf(view);
    VOxSceneView* shown = VOxSceneUtil::GetViewOf(document);
    // Without a view on the screen there is nothing to draw with, and the row keeps its texts
    // without a picture.
    if (!HasList() || !shown || !document->GetSceneRoot())
        return;
    // A copy in either case, so framing it for the picture does not move the view the user is
    // looking at.
    JOxWorldCamera camera = GetCamera(view).value_or(*shown->GetGraphicsContext()->GetCamera());
    camera.FrameExtent(VOxZoomSceneUtil::GetSceneExtent(shown, document->GetSceneRoot()));
    QVxActivateDesignViewRequest look(view->GetName());
    look.PreviewForPicture();
    // Declared after look because its function refers to look, which must therefore be destroyed
    // later.
    ZOxPreviewer previewer([&look] { look.AbortTxn(); }, [] {});
    if (!IsSeenNow(*document, *view))
        document->PreviewChangeRequest(look, previewer);
    CBitmap bitmap;
    bitmap.Attach(CreateBitmapFromImage(
        shown->SrvrItemDraw({kThumbnailSize, kThumbnailSize}, camera, *document->GetSceneRoot())));
    // The image list copies the bitmap, so the one made above can go at the end of this method.
    // Both columns share the one image.
    const int image = m_thumbnails.Add(&bitmap, nullptr);
    m_list->SetCellImage(row, QVxDesignViewListCtrl::Name, image);
    m_list->SetCellImage(row, 0, image);
}

TQuRef<ZOxDesignView> QVxDesignViewWindowMgr::GetDesignView(int row) const
{
    return row >= 0 && size_t(row) < m_rows.size() ? m_rows[row] : nullptr;
}

TQuRef<ZOxDesignView> QVxDesignViewWindowMgr::GetActive() const
{
    return HasList() ? GetDesignView(m_list->GetActiveViewRow()) : nullptr;
}

// --- Changes ---------------------------------------------------------------------------------------------------------

bool QVxDesignViewWindowMgr::OnActivateAnnoView(int row)
{
    const TQuRef<ZOxDesignView> view = GetDesignView(row);
    return view &&
           ProcessForUser(KAxDocUtil::DocumentOf(view), *MakeCounted<QVxActivateDesignViewRequest>(view->GetName()));
}

bool QVxDesignViewWindowMgr::OnCopyAnnoView(int row)
{
    const TQuRef<ZOxDesignView> view = GetDesignView(row);
    return view &&
           ProcessForUser(KAxDocUtil::DocumentOf(view), *MakeCounted<QVxCopyDesignViewRequest>(view->GetName()));
}

bool QVxDesignViewWindowMgr::OnDeleteAnnoView(int row)
{
    const TQuRef<ZOxDesignView> view = GetDesignView(row);
    return view &&
           ProcessForUser(KAxDocUtil::DocumentOf(view), *MakeCounted<QVxDeleteDesignViewRequest>(view->GetName()));
}

bool QVxDesignViewWindowMgr::OnNameChange(int row, const std::wstring& name)
{
    const TQuRef<ZOxDesignView> view = GetDesignView(row);
    return view && ProcessForUser(KAxDocUtil::DocumentOf(view), *MakeCounted<QVxRenameDesignViewRequest>(view, name));
}

bool QVxDesignViewWindowMgr::OnNewAnnoView()
{
    // Held in a variable because the design view it has made is asked for after it has run.
    const auto request = MakeCounted<QVxNewDesignViewRequest>();
    return ProcessForUser(KAxDocUtil::GetActiveDocument(), *request) && request->GetDesignView();
}

bool QVxDesignViewWindowMgr::OnScaleChange(std::wstring& text)
{
    const TQuRef<ZOxDesignView> view = GetActive();
    double scale = 0;
    if (!view || !ParseAnnoScaleText(scale, text) ||
        !ProcessForUser(KAxDocUtil::DocumentOf(view), *MakeCounted<QVx3daScaleRequest>(view, scale)))
        return false;
    // For the default the text is replaced by the scale now in force, in the same form
    // InsertDesignView gives it, so the cell does not change again at the next filling.
    bool isDefault = scale == ZOxDesignView::kDefaultScale;
    if (isDefault)
        FormatAnnoScaleText(text, GetDesignViewAnnoScale(view, isDefault), true);
    return true;
}

bool QVxDesignViewWindowMgr::OnCameraChange(const std::wstring& orientation)
{
    ViewOrientation type;
    const TQuRef<ZOxDesignView> view = GetActive();
    // type has no value until OrientationTypeFromName succeeds, so the order of these tests
    // matters.
    return view && OrientationTypeFromName(orientation, type) &&
           SetDesignViewOrientationType(KAxDocUtil::DocumentOf(view), view, type);
}

// --- What design views say -------------------------------------------------------------------------------------------

double QVxDesignViewWindowMgr::GetDesignViewAnnoScale(const TQuRef<ZOxDesignView>& view, bool& isDefault)
{
    // kDefaultScale marks a view without a scale of its own. The scale in force is looked up for
    // the active view only; another one gets the marker itself back, with isDefault true.
    isDefault = view->GetAnnotationScale() == ZOxDesignView::kDefaultScale;
    if (!isDefault || !view->IsActive())
        return view->GetAnnotationScale();
    const auto* annotations = TQu::InterfaceSet(view).Find<QOx3daUtils>(JAxGuidForQOx3daUtils);
    return annotations ? annotations->GetScale(view).value_or(ZOxDesignView::kDefaultScale)
                       : ZOxDesignView::kDefaultScale;
}

std::optional<JOxWorldCamera> QVxDesignViewWindowMgr::GetCamera(const TQuRef<ZOxDesignView>& view)
{
    if (view->GetCamera().IsEmpty())
        return std::nullopt;
    JOxWorldCamera camera;
    view->GetCamera().ApplyTo(camera);
    return camera;
}

namespace {
using FindSide = std::function<bool(ViewOrientation type, PkGeVector3d& direction, PkGeVector3d& up)>;

ViewOrientation Classify(const PkGeVector3d& direction, const PkGeVector3d& up, const PkGeVector3d& docUp,
                         const FindSide& findSide)
{
    // From a corner what is up leans towards the viewer. The document's own up vector says nothing there.
    const bool isCorner = !direction.isParallelTo(docUp) && !direction.isPerpendicularTo(docUp);
    if (isCorner && up.isParallelTo(docUp))
        return ZOxThumbnailUtil::ArbitraryView;
    const PkGeVector3d along = direction.normal();
    // Takes away the part of up that points along the view. With along (0, −0.6, −0.8) and up (0,
    // 1, 0) the product is −0.6, and what is left is (0, 0.64, −0.48), at right angles to along.
    const PkGeVector3d seenUp = isCorner ? up - along * up.dotProduct(along) : up;
    // Direction and up vector must both agree, so a side seen with the picture turned counts as
    // arbitrary.
    for (int type = ZOxThumbnailUtil::TopView; type <= ZOxThumbnailUtil::FrontView; ++type) {
        PkGeVector3d wantedDirection, wantedUp;
        if (findSide(ViewOrientation(type), wantedDirection, wantedUp) &&
            direction.isCodirectionalTo(wantedDirection) && seenUp.isCodirectionalTo(wantedUp))
            return ViewOrientation(type);
    }
    return ZOxThumbnailUtil::ArbitraryView;
}

bool ClassifyFor(const ZOxSceneDoc* document, const PkGeVector3d& direction, const PkGeVector3d& up,
                 ViewOrientation& type)
{
    const KUxLocalStylesManager* styles = document ? KUxStyles::Of(document->GetTQuDb()) : nullptr;
    // False leaves type untouched, and GetDesignViewOrientationType then falls back on the fixed
    // sides.
    if (!styles)
        return false;
    type = Classify(direction, up, styles->GetUpView(), [&](ViewOrientation each, PkGeVector3d& d, PkGeVector3d& u) {
        return ZOxThumbnailUtil::GetDocViewDirAndUpDir(*styles, each, d, u);
    });
    return true;
}
} // namespace

bool QVxDesignViewWindowMgr::GetDocViewOrientationType(const PkGeVector3d& direction, const PkGeVector3d& up,
                                                       ViewOrientation& type)
{
    return ClassifyFor(KAxDocUtil::GetActiveDocument(), direction, up, type);
}

bool QVxDesignViewWindowMgr::GetDocFixedViewOrientationType(const PkGeVector3d& direction, const PkGeVector3d& up,
                                                            ViewOrientation& type)
{
    // Here y is up whatever the document's styles say, so this gives an answer without a document
    // too.
    type = Classify(direction, up, PkGeVector3d::kYAxis, &ZOxThumbnailUtil::GetDocFixedViewDirAndUpDir);
    return true;
}

ViewOrientation QVxDesignViewWindowMgr::GetDesignViewOrientationType(const TQuRef<ZOxDesignView>& view)
{
    ViewOrientation type = ZOxThumbnailUtil::ArbitraryView;
    const std::optional<JOxWorldCamera> camera = GetCamera(view);
    if (!camera)
        return type;
    const JOxViewTransform seen = camera->GetTransform(1, 1); // which knows what is really up in the picture
    if (!ClassifyFor(KAxDocUtil::DocumentOf(view), seen.direction, seen.up, type))
        GetDocFixedViewOrientationType(seen.direction, seen.up, type);
    return type;
}

bool QVxDesignViewWindowMgr::SetDesignViewOrientationType(ZOxSceneDoc* document, const TQuRef<ZOxDesignView>& view,
                                                          ViewOrientation type)
{
    if (!document || !view || view->IsTransient() || view->IsLocked())
        return false;
    PkGeVector3d direction, up;
    const KUxLocalStylesManager* styles = KUxStyles::Of(document->GetTQuDb());
    // The document's own sides come first. The fixed ones serve when it has no styles or they give
    // no direction for this type.
    if (!(styles && ZOxThumbnailUtil::GetDocViewDirAndUpDir(*styles, type, direction, up)) &&
        !ZOxThumbnailUtil::GetDocFixedViewDirAndUpDir(type, direction, up))
        return false;
    std::optional<JOxWorldCamera> camera = GetCamera(view);
    // A design view without a camera starts from the one on the screen. That is copied, so
    // LookAlong turns the copy, and the design view changes only through the request.
    if (VOxSceneView* shown = camera ? nullptr : VOxSceneUtil::GetViewOf(document))
        camera = *shown->GetGraphicsContext()->GetCamera();
    if (!camera)
        return false;
    camera->LookAlong(direction, up);
    return ProcessForUser(document,
                          *MakeCounted<QVxRestoreDesignViewCameraRequest>(view, JOxCameraRecord::Of(*camera)));
}
