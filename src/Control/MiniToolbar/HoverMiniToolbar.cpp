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
// Runs a command like the button that it has elsewhere.
class QVxGlyphHoverSelectNotifier : public QVxGlyphNotifier
{
public:
    explicit QVxGlyphHoverSelectNotifier(UINT command) : m_command(command) {}

    bool OnClick(QVxGlyph&) override
    {
        AfxGetMainWnd()->PostMessage(WM_COMMAND, m_command); // which takes the toolbar away
        return true;
    }

private:
    UINT m_command;
};

class QVxHoverMTBNotifier : public QVxNonWAxMTBNotifier
{
public:
    void NotifyOfEvent(EEventType type, const std::wstring& toolbar, const std::wstring& item, EventArgs* args) override
    {
        QVxNonWAxMTBNotifier::NotifyOfEvent(type, toolbar, item, args);
        if (QVxGlyph* glyph = type == Clicked && owner ? owner->FindGlyph(item) : nullptr)
            glyph->OnClick();
    }

    QVxNonWAxMiniToolbar* owner = nullptr;
};
} // namespace

void QVxSelectionGlyphContext::AddGlyph(UINT command, int priority)
{
    if (!ZOxUIUtil::IsCommandEnabled(command))
        return;
    const auto place = std::ranges::upper_bound(m_commands, priority, {}, &std::pair<int, UINT>::first);
    m_commands.emplace(place, priority, command);
}

QVxGlyphHoverSelectObserver::QVxGlyphHoverSelectObserver(ZOxSceneDoc* document) : m_document(document)
{
    NotifyOnce(true);
    document->GetPreSelectionSet()->AddObserver(this);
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
    const VOxSceneView* view = VOxSceneUtil::GetActiveView();
    const auto selection = DynamicCast<VOxSelection>(m_document->GetPreSelectionSet()->GetFirst());
    if (!selection || !view || view->GetDocument() != m_document || ui->GetActiveCommand() != ui->GetStaticCommand())
        return;
    QVxSelectionGlyphContext context(selection);
    ui->OnCmdMsg(QVxSelectionGlyphContext::kRequest, CN_RELAYED_EVENT, &context, nullptr);
    if (context.GetGlyphs().empty())
        return;

    auto glyphs = std::make_unique<QVxGlyphContainer>();
    for (const auto& [priority, command] : context.GetGlyphs()) {
        CString text = JAxUtil::LoadJAxMessage(command);
        text.Replace(L"&", L"");
        glyphs
            ->Add(std::make_unique<QVxGlyph>(QVxGlyphTypes::HoverSelect, 0, text, L"Command" + std::to_wstring(command),
                                             std::make_shared<QVxGlyphHoverSelectNotifier>(command)))
            .EnableText(true);
    }
    auto notifier = std::make_unique<QVxHoverMTBNotifier>();
    QVxHoverMTBNotifier& events = *notifier;
    m_toolbar = std::make_unique<QVxNonWAxMiniToolbar>(std::move(notifier));
    events.owner = m_toolbar.get();
    m_toolbar->BuildEmptyQtMiniToolbar(L"HoverMTB");
    m_toolbar->AddContainerToQtMiniToolbarByIndex(m_toolbar->AddGlyphContainer(std::move(glyphs)));
    constexpr int kAboveCursor = 50; // pixels: the toolbar hides neither the object nor its grips
    CPoint place;
    GetCursorPos(&place);
    m_toolbar->SetPosition(CPoint(place.x, place.y - kAboveCursor));
    m_toolbar->ShowMiniToolbar();
}
