#include "Control/MiniToolbar/HoverMiniToolbar.h"

#include "JAx/Message.h"
#include "JAxShared/Util.h"
#include "MFC/App.h"
#include "MFC/String.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "Windows/Input.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/SceneDocUI.h"
#include "ZOUI/UIUtil.h"

namespace {
std::vector<QVxGlyphHoverSelectObserver*>& Observers()
{
    static std::vector<QVxGlyphHoverSelectObserver*> observers;
    return observers;
}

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
        const SmartPtr<VOxSelection> selection = offered->AssociatedSelection();
        // From here on the toolbar may be gone, and the glyph with it.
        const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        const SmartPtr<ZOxSelectionSet> selected = document ? document->GetPreSelectionSet() : nullptr;
        if (selection && selected && !(selected->GetCount() == 1 && selected->Contains(selection))) {
            selected->RemoveAll();
            selected->Add(selection);
        }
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
            if (type == Clicked || type == HighlightEnd)
                Highlight(*glyph, false);
            else if (type == HighlightStart)
                Highlight(*glyph, true);
        }
        QVxNonWAxMTBNotifier::NotifyOfEvent(type, toolbar, item, args); // a click may take the toolbar away
    }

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

// Where the object was picked; its middle when it wasn't picked in a view.
PkGePoint3d GetPlace(const VOxSelection& selection)
{
    PkGePoint3d picked = selection.ClosestPoint();
    if (!picked.isEqualTo(PkGePoint3d::kOrigin)) // which stands for an unknown point
        return picked.transformBy(selection.NetXform());
    const BBox box = selection.BoundingBox();
    return box.IsEmpty() ? picked : box.Center();
}
} // namespace

// --- Offers ----------------------------------------------------------------------------------------------------------

QVxHoverSelectGlyph::QVxHoverSelectGlyph(const ZOxCTBCommandData& data)
    : QVxGlyph(QVxGlyphTypes::HoverSelect, data.imageResourceId, data.tooltip,
               L"Command" + std::to_wstring(data.command), std::make_shared<QVxGlyphHoverSelectNotifier>()),
      m_command(data.command), m_selection(data.selection)
{
}

void QVxSelectionGlyphContext::AddGlyph(ZOxCTBCommandData data)
{
    if (!ZOxUIUtil::IsCommandEnabled(data.command))
        return;
    const auto place = std::ranges::upper_bound(m_commands, data.priority, {}, &ZOxCTBCommandData::priority);
    m_commands.insert(place, std::move(data));
}

void QVxSelectionGlyphContext::AddGlyph(UINT command, int priority)
{
    CString text = JAxUtil::LoadJAxMessage(command);
    text.Replace(L"&", L"");
    AddGlyph({command, priority, m_selection, text});
}

// --- The toolbar -----------------------------------------------------------------------------------------------------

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

void QVxGlyphHoverSelectObserver::Dismiss()
{
    m_isChanged = false;
    m_toolbar.reset();
}

void QVxGlyphHoverSelectObserver::Refresh()
{
    m_toolbar.reset();
    m_isChanged = true;
}

bool QVxGlyphHoverSelectObserver::OnIdle(int)
{
    if (JAxSharedUtil::IsKeyPressed(VK_RBUTTON))
        Dismiss();                                                      // there will be a menu
    else if (m_isChanged && !JAxSharedUtil::IsKeyPressed(VK_LBUTTON)) { // what is pressed may be dragged first
        m_isChanged = false;
        Show();
    }
    return false;
}

void QVxGlyphHoverSelectObserver::Show()
{
    ZOxSceneDocUI* ui = m_document->UI();
    VOxSceneView* view = VOxSceneUtil::GetActiveView();
    const auto selection = DynamicCast<VOxSelection>(m_document->GetPreSelectionSet()->GetFirst());
    if (!selection || !view || view->GetDocument() != m_document || ui->GetActiveCommand() != ui->GetStaticCommand())
        return;
    QVxSelectionGlyphContext context(selection);
    ui->OnCmdMsg(QVxSelectionGlyphContext::kRequest, CN_RELAYED_EVENT, &context, nullptr);
    if (context.GetGlyphs().empty())
        return;

    auto glyphs = std::make_unique<QVxGlyphContainer>();
    for (const ZOxCTBCommandData& command : context.GetGlyphs())
        glyphs->Add(std::make_unique<QVxHoverSelectGlyph>(command)).EnableText(true);
    auto notifier = std::make_unique<QVxHoverMTBNotifier>();
    QVxHoverMTBNotifier& events = *notifier;
    m_toolbar = std::make_unique<QVxNonWAxMiniToolbar>(std::move(notifier));
    events.owner = m_toolbar.get();
    m_toolbar->BuildEmptyQtMiniToolbar(L"HoverMTB");
    m_toolbar->AddContainerToQtMiniToolbarByIndex(m_toolbar->AddGlyphContainer(std::move(glyphs)));
    constexpr int kAbove = 50; // pixels: the toolbar hides neither the object nor its grips
    m_toolbar->SetPosition(GetPlace(*selection));
    const CPoint place = m_toolbar->GetPosition();
    m_toolbar->SetPosition(CPoint(place.x, place.y - kAbove));
    m_toolbar->ShowMiniToolbar();
    view->AddSceneObserver(this);
}
