/*
 * Offers commands beside the selected object while the document's default command is active. A
 * change of the selection clears the toolbars and marks them as due; a later idle turn, once the
 * mouse buttons are up, sends a context through the view to collect offers. They become one
 * toolbar for the first selected object, or one toolbar per offer during a repair. A click on an
 * ordinary offer selects its object and posts the command, while a repair offer is run by the
 * notifier that came with it. The observers of all documents are in one list, where they are found
 * by their document.
 */
#include "Control/MiniToolbar/HoverMiniToolbar.h"

#include "JAx/Message.h"
#include "JAxShared/Util.h"
#include "MFC/App.h"
#include "MFC/String.h"
#include "QvSrv/Document/EnvironmentInterfaces.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "Windows/Input.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/UIUtil.h"

namespace {
// A local static exists as soon as it is first used, whatever the order in which other statics are
// set up. The list doesn't own the observers: they enter and leave it in their constructor and
// destructor.
std::vector<QVxGlyphHoverSelectObserver*>& Observers()
{
    static std::vector<QVxGlyphHoverSelectObserver*> observers;
    return observers;
}

// Set through the static QVxErrorGlyphNotifier::ExecuteCommand. While it is true, Show makes no
// toolbar.
bool s_isCommandRunning = false;

// Runs the command for the glyph's object, like the button that the command has elsewhere.
class QVxGlyphHoverSelectNotifier : public QVxGlyphNotifier
{
public:
    bool OnClick(QVxGlyph& glyph) override
    {
        const auto* offered = dynamic_cast<const QVxHoverSelectGlyph*>(&glyph);
        if (!offered)
            return false;
        const UINT command = offered->CommandId();
        // A pointer of its own, not a reference into the glyph: changing the set below notifies
        // the observer, which clears its toolbars.
        const SmartPtr<VOxSelection> selection = offered->AssociatedSelection();
        // From here on the toolbar may be gone, and the glyph with it.
        const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        const SmartPtr<ZOxSelectionSet> selected = document ? document->GetPreSelectionSet() : nullptr;
        // If the object is already the only one selected, the set is left alone and nobody is
        // notified. If two are selected, the set is reduced to this one, as the command is for it
        // alone.
        if (selection && selected && !(selected->GetCount() == 1 && selected->Contains(selection))) {
            selected->RemoveAll();
            selected->Add(selection);
        }
        // Posted, not sent: the command starts from the message loop, when this click has been
        // handled.
        AfxGetMainWnd()->PostMessage(WM_COMMAND, command);
        return true;
    }
};

class QVxHoverMTBNotifier : public QVxNonWAxMTBNotifier
{
public:
    void NotifyOfEvent(EEventType type, const std::wstring& toolbar, const std::wstring& item, EventArgs* args) override
    {
        if (const auto* glyph = owner ? dynamic_cast<QVxHoverSelectGlyph*>(owner->FindGlyph(item)) : nullptr) {
            // A click ends the highlight as well, since the toolbar may be gone before the pointer
            // leaves the item.
            if (type == Clicked || type == HighlightEnd)
                Highlight(*glyph, false);
            else if (type == HighlightStart)
                Highlight(*glyph, true);
        }
        QVxNonWAxMTBNotifier::NotifyOfEvent(type, toolbar, item, args); // a click may take the toolbar away
    }

    // Set by ShowToolbar once the toolbar exists, which takes this notifier in its constructor.
    // Until then events highlight nothing.
    QVxNonWAxMiniToolbar* owner = nullptr;

private:
    // Shows which object the command is for.
    static void Highlight(const QVxHoverSelectGlyph& glyph, bool highlight)
    {
        const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        const SmartPtr<ZOxSelectionSet> shown = document ? document->GetPreviewSelectionSet() : nullptr;
        if (!shown || !glyph.AssociatedSelection())
            return;
        if (highlight)
            shown->Add(glyph.AssociatedSelection());
        else
            shown->Remove(glyph.AssociatedSelection());
    }
};

PkGePoint3d GetMiddle(const VOxSelection& selection)
{
    const BBox box = selection.BoundingBox();
    return box.IsEmpty() ? PkGePoint3d() : box.Center();
}

// Where the object was picked; its middle when it wasn't picked in a view.
PkGePoint3d GetPlace(const VOxSelection& selection)
{
    // The picked point needs the selection's net transform before it can be used as a place; the
    // middle is taken from the bounding box as it is.
    PkGePoint3d picked = selection.ClosestPoint();
    if (!picked.isEqualTo(PkGePoint3d::kOrigin)) // which stands for an unknown point
        return picked.transformBy(selection.NetXform());
    return GetMiddle(selection);
}

// Two commands may say the same, and the toolbar knows its items by their names.
std::wstring MakeName(const std::wstring& text, const QVxGlyphContainer& glyphs)
{
    // The test refers to this variable, so each round checks the latest name. If "Edit" and "Edit
    // 2" are taken, the result is "Edit 3".
    std::wstring name = text;
    const auto isTaken = [&](const std::unique_ptr<QVxGlyph>& glyph) { return glyph->InternalName() == name; };
    for (int number = 2; std::ranges::any_of(glyphs.glyphs, isTaken); ++number)
        name = text + L' ' + std::to_wstring(number);
    return name;
}

// The application and the document's environment have the last word.
void Amend(std::vector<ZOxCTBCommandData>& commands, const ZOxSceneDoc& document)
{
    if (auto* extension = TQu::StaticInterfaceSet().Find<QOxHoverCommands>(JAxGuidForQOxHoverCommands))
        extension->Amend(commands);
    // What the application has added is checked like the rest. What the environment adds comes
    // after the check and is shown as it is. Nothing is sorted again, so the order that they leave
    // is the order on the toolbar.
    std::erase_if(commands, [](const ZOxCTBCommandData& each) { return !ZOxUIUtil::IsCommandEnabled(each.command); });
    const auto* manager = TQu::InterfaceSet(document.GetTQuDb()).Find<QOxEnvironmentMgr>(JAxGuidForQOxEnvironmentMgr);
    if (QOxHoverCommands* environment = manager ? manager->GetCurrentEnvironment() : nullptr)
        environment->Amend(commands);
}

// The offer stands behind those of the same priority.
template <class Offers, class Offer, class Priority> void Insert(Offers& offers, Offer offer, Priority priority)
{
    // Keeps the list sorted with every insertion. The upper bound is the first offer with a higher
    // number: among 1, 3, 3, 5 a new 3 goes in front of the 5.
    const int wanted = std::invoke(priority, offer);
    offers.insert(std::ranges::upper_bound(offers, wanted, {}, priority), std::move(offer));
}
} // namespace

// --- Offers ----------------------------------------------------------------------------------------------------------

int QVxHoverMiniToolbarCreation::s_count = 0;

QVxHoverSelectGlyph::QVxHoverSelectGlyph(const ZOxCTBCommandData& data, std::shared_ptr<QVxGlyphNotifier> notifier,
                                         const std::wstring& name)
    : QVxGlyph(QVxGlyphTypes::HoverSelect, data.imageResourceId, data.tooltip, name.empty() ? data.tooltip : name,
               std::move(notifier)),
      m_command(data.command), m_selection(data.selection)
{
}

void QVxSelectionGlyphContext::AddGlyph(ZOxCTBCommandData data)
{
    if (ZOxUIUtil::IsCommandEnabled(data.command))
        Insert(m_commands, std::move(data), &ZOxCTBCommandData::priority);
}

void QVxSelectionGlyphContext::AddGlyph(UINT command, int priority)
{
    CString text = JAxUtil::LoadJAxMessage(command);
    // Menu texts mark their access key with an ampersand: "&Edit" becomes "Edit".
    text.Replace(L"&", L"");
    AddGlyph({command, priority, m_selection, text});
}

void QVxErrorGlyphNotifier::ExecuteCommand(bool isRunning)
{
    s_isCommandRunning = isRunning;
}

bool QVxErrorGlyphNotifier::OnClick(QVxGlyph& glyph)
{
    const auto* offered = dynamic_cast<const QVxHoverSelectGlyph*>(&glyph);
    if (!offered)
        return false;
    const SmartPtr<VOxSelection> selection = offered->AssociatedSelection();
    // Two arguments select the virtual overload that derived notifiers implement, not the static
    // one that sets the flag.
    ExecuteCommand(offered->CommandId(), selection);
    return true;
}

void QVxErrorGlyphContext::AddGlyph(ZOxCTBCommandData data, std::shared_ptr<QVxGlyphNotifier> notifier)
{
    // Without a notifier a click would have nothing to run.
    if (notifier && ZOxUIUtil::IsCommandEnabled(data.command))
        Insert(m_offers, Offer(std::move(data), std::move(notifier)),
               [](const Offer& offer) { return offer.first.priority; });
}

// --- The toolbars ----------------------------------------------------------------------------------------------------

// The toolbar goes as soon as its click is over.
class QVxGlyphHoverSelectObserver::CloseNotifier : public QVxGlyphContainerNotifier
{
public:
    explicit CloseNotifier(QVxGlyphHoverSelectObserver& owner) : m_owner(owner) {}

    // Only sets the flag, because clearing the toolbars here would delete this notifier in the
    // midst of its event. OnIdle clears them, and goes on doing so until a new selection resets
    // the flag.
    void OnPreCloseByUser(QVxGlyphContainer&) override { m_owner.m_isClosed = true; }

private:
    QVxGlyphHoverSelectObserver& m_owner;
};

QVxGlyphHoverSelectObserver::QVxGlyphHoverSelectObserver(ZOxSceneDoc* document) : m_document(document)
{
    NotifyOnce(true);
    document->GetPreSelectionSet()->AddObserver(this);
    Observers().push_back(this);
}

QVxGlyphHoverSelectObserver::~QVxGlyphHoverSelectObserver()
{
    std::erase(Observers(), this);
}

QVxGlyphHoverSelectObserver* QVxGlyphHoverManager::FindObserver(const ZOxSceneDoc* document)
{
    const auto found = std::ranges::find(Observers(), document, &QVxGlyphHoverSelectObserver::GetDocument);
    return found == Observers().end() ? nullptr : *found;
}

void QVxGlyphHoverManager::DismissHoverToolbars(const ZOxSceneDoc* document)
{
    if (QVxGlyphHoverSelectObserver* observer = FindObserver(document))
        observer->Dismiss();
}

void QVxGlyphHoverManager::RefreshObserver(const ZOxSceneDoc* document)
{
    if (QVxGlyphHoverSelectObserver* observer = FindObserver(document))
        observer->RefreshLater();
}

const std::shared_ptr<QVxGlyphNotifier>& QVxGlyphHoverManager::GetHoverSelectNotifier()
{
    // One serves all glyphs, since it has no state: what it needs comes from the glyph that was
    // clicked.
    static const std::shared_ptr<QVxGlyphNotifier> notifier = std::make_shared<QVxGlyphHoverSelectNotifier>();
    return notifier;
}

void QVxGlyphHoverSelectObserver::Dismiss()
{
    // A rebuild that is due is dropped too, or the next idle turn would bring the toolbars back.
    m_isChanged = false;
    m_toolbars.clear();
}

void QVxGlyphHoverSelectObserver::OnSelected()
{
    // Only a new selection lifts the user's closing. Refresh alone doesn't: after a camera move
    // OnIdle still finds the flag and dismisses the toolbars.
    m_isClosed = false;
    Refresh();
}

void QVxGlyphHoverSelectObserver::Refresh()
{
    m_toolbars.clear();
    m_isChanged = true;
}

bool QVxGlyphHoverSelectObserver::OnIdle(int)
{
    if (m_isClosed || JAxSharedUtil::IsKeyPressed(VK_RBUTTON))
        Dismiss();                                                      // or there will be a menu
    else if (m_isChanged && !JAxSharedUtil::IsKeyPressed(VK_LBUTTON)) { // what is pressed may be dragged first
        // Reset before Show, so that a change arriving while commands are being asked for is kept
        // for the next idle turn.
        m_isChanged = false;
        // After RefreshLater the old toolbars are still there.
        m_toolbars.clear();
        Show();
    }
    return false;
}

void QVxGlyphHoverSelectObserver::Show()
{
    const ZOxSceneDocUI* ui = m_document->UI();
    VOxSceneView* view = VOxSceneUtil::GetActiveView();
    const ZOxSelectionSet::List& selected = m_document->GetPreSelectionSet()->GetSelections();
    // This is true for an empty list as well, so emptiness is tested separately: front() below
    // needs an element.
    const bool areInScene = std::ranges::all_of(
        selected, [](const SmartPtr<ZOxSelection>& each) { return bool(DynamicCast<VOxSelection>(each)); });
    // The change has already been marked as dealt with, so after this return nothing is tried
    // again until the next selection or refresh.
    if (s_isCommandRunning || selected.empty() || !areInScene || !view || view->GetDocument() != m_document ||
        ui->GetActiveCommand() != ui->GetStaticCommand())
        return;
    // What is edited in its assembly has commands of its own: they hear of it through the view.
    if (KAxDocUtil::GetServerDocument(m_document)->FindActiveContext(ZOxSceneDoc::ECommandContext::RepairEnvironment))
        ShowRepairs(*view);
    else
        ShowCommands(*view, DynamicCast<VOxSelection>(selected.front()));
    if (!m_toolbars.empty())
        view->AddSceneObserver(this);
}

// Shows the commands for one object in a single toolbar, with the close button behind them. If
// nobody offers any, there is no toolbar, not even one with the button alone.
void QVxGlyphHoverSelectObserver::ShowCommands(ZOxView& view, const SmartPtr<VOxSelection>& selection)
{
    // Has to exist before the request and until the end of the method, because both AddGlyph and
    // Amend ask whether commands are enabled.
    const QVxHoverMiniToolbarCreation creation;
    QVxSelectionGlyphContext context(selection);
    // The handlers add to the context during this call; its offers are read straight afterwards.
    view.OnCmdMsg(QVxSelectionGlyphContext::kRequest, CN_RELAYED_EVENT, &context, nullptr);
    std::vector<ZOxCTBCommandData> commands = context.GetGlyphs();
    Amend(commands, *m_document);
    if (commands.empty())
        return;
    auto glyphs = std::make_unique<QVxGlyphContainer>(GetPlace(*selection), std::make_unique<CloseNotifier>(*this));
    for (const ZOxCTBCommandData& command : commands) {
        const std::wstring name = MakeName(command.tooltip, *glyphs);
        auto glyph =
            std::make_unique<QVxHoverSelectGlyph>(command, QVxGlyphHoverManager::GetHoverSelectNotifier(), name);
        glyphs->Add(std::move(glyph)).EnableText(true);
    }
    // Its name is made unique like the others, so a command that is itself called "Close" keeps
    // its own item.
    QVxGlyph& close =
        glyphs->Add(std::make_unique<QVxGlyph>(QVxGlyphTypes::Action, 0, L"\u2715", MakeName(L"Close", *glyphs)));
    close.MakeCloseButton();
    close.EnableText(true);
    ShowToolbar(L"HoverMTB", std::move(glyphs));
}

void QVxGlyphHoverSelectObserver::ShowRepairs(ZOxView& view)
{
    const QVxHoverMiniToolbarCreation creation;
    QVxErrorGlyphContext context(m_document->GetPreSelectionSet());
    view.OnCmdMsg(QVxErrorGlyphContext::kRequest, CN_RELAYED_EVENT, &context, nullptr);
    // Tested before the first toolbar is built, so either all the offers are shown or none.
    if (context.GetGlyphs().size() > QVxErrorGlyphContext::kMost)
        return;
    for (const auto& [command, notifier] : context.GetGlyphs()) {
        auto glyphs =
            std::make_unique<QVxGlyphContainer>(command.selection ? GetMiddle(*command.selection) : PkGePoint3d());
        // The tooltip will do as the name, since no other glyph is in this toolbar.
        glyphs->Add(std::make_unique<QVxHoverSelectGlyph>(command, notifier)).EnableText(true);
        // The list was cleared before Show, so the names run HoverMTB0, HoverMTB1 and so on. They
        // must differ, because building a toolbar first removes the one of the same name.
        ShowToolbar(L"HoverMTB" + std::to_wstring(m_toolbars.size()), std::move(glyphs));
    }
}

void QVxGlyphHoverSelectObserver::ShowToolbar(const std::wstring& name, std::unique_ptr<QVxGlyphContainer> glyphs)
{
    auto notifier = std::make_unique<QVxHoverMTBNotifier>();
    QVxHoverMTBNotifier& events = *notifier;
    // Copied now, because the container is moved into the toolbar before the point is needed.
    const PkGePoint3d point = glyphs->point;
    QVxNonWAxMiniToolbar& toolbar =
        *m_toolbars.emplace_back(std::make_unique<QVxNonWAxMiniToolbar>(std::move(notifier)));
    events.owner = &toolbar;
    toolbar.BuildEmptyQtMiniToolbar(name);
    // The inner call stores the container and returns its index; the outer one makes the items
    // from it.
    toolbar.AddContainerToQtMiniToolbarByIndex(toolbar.AddGlyphContainer(std::move(glyphs)));
    constexpr int kAbove = 50; // pixels: the toolbar hides neither the object nor its grips
    // The point in space is set first and read back in pixels, which can then be shifted: (400,
    // 300) becomes (400, 250), higher up on the screen.
    toolbar.SetPosition(point);
    const CPoint place = toolbar.GetPosition();
    toolbar.SetPosition(CPoint(place.x, place.y - kAbove));
    toolbar.SetIgnorePinned(true);
    toolbar.ShowMiniToolbar();
}
