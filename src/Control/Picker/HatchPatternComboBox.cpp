/*
 * Fills a drop-down list with the hatch patterns of a document and keeps it in step with the other
 * boxes of its kind. A posted message fills the list for the first time; a new document, a run of
 * the dialog or newly offered patterns fill it again. The chosen pattern lives in m_current, not
 * in the selection of the list, so it outlasts each refill and ShowCurrent can select it again.
 * The parent learns of changes through WM_COMMAND, either sent at once or posted.
 */
#include "Control/Picker/HatchPatternComboBox.h"

#include "Control/Picker/Resources.h"
#include "JAx/Message.h"
#include "KU/HatchPatternManager.h"
#include "QvSrv/Style/HatchPatternReq.h"
#include "Util/DialogUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

static constexpr UINT WM_BOX_IS_READY = WM_USER + 1; // posted: the dialog has filled its controls by then
static constexpr int32_t kSelectEntry = -1;

BEGIN_MESSAGE_MAP(HatchPatternComboBox, ZOxComboBox)
ON_MESSAGE(WM_BOX_IS_READY, OnReady)
ON_CONTROL_REFLECT(CBN_SELCHANGE, OnSelChange)
END_MESSAGE_MAP()

HatchPatternComboBox::HatchPatternComboBox(ZOxSceneDoc* document, HatchPreviewCtrl* preview,
                                           std::function<void()> onLoaded)
    : m_document(document), m_manager(KAxDocUtil::GetHatchPatternManager(document)), m_preview(preview),
      m_onLoaded(std::move(onLoaded))
{
    GetAll().push_back(this);
}

HatchPatternComboBox::~HatchPatternComboBox()
{
    std::erase(GetAll(), this);
}

std::vector<HatchPatternComboBox*>& HatchPatternComboBox::GetAll()
{
    static std::vector<HatchPatternComboBox*> boxes;
    return boxes;
}

void HatchPatternComboBox::LoadAll()
{
    // Boxes without a window or a manager skip the refill. The loop runs over the shared list
    // itself, so an onLoaded callback must not create or destroy a box.
    for (HatchPatternComboBox* box : GetAll())
        box->LoadHatchPatterns();
}

void HatchPatternComboBox::PreSubclassWindow()
{
    PostMessage(WM_BOX_IS_READY);
    ZOxComboBox::PreSubclassWindow();
}

LRESULT HatchPatternComboBox::OnReady(WPARAM, LPARAM)
{
    LoadHatchPatterns();
    TellLater(ListLoaded);
    return 0;
}

void HatchPatternComboBox::Tell(Notification code) const
{
    if (m_hWnd && GetParent())
        GetParent()->SendMessage(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(), code), reinterpret_cast<LPARAM>(m_hWnd));
}

void HatchPatternComboBox::TellLater(Notification code) const
{
    // Posted, so the parent gets it only after the message now being handled is finished.
    if (m_hWnd && GetParent())
        GetParent()->PostMessage(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(), code), reinterpret_cast<LPARAM>(m_hWnd));
}

// --- The list --------------------------------------------------------------------------------------------------------

void HatchPatternComboBox::SetDoc(ZOxSceneDoc* document, uint32_t pattern)
{
    m_document = document;
    m_manager = KAxDocUtil::GetHatchPatternManager(document);
    m_current = pattern;
    LoadHatchPatterns();
}

void HatchPatternComboBox::SetDefaultPattern(uint32_t pattern)
{
    m_current = pattern;
    ShowCurrent();
}

void HatchPatternComboBox::LoadHatchPatterns()
{
    // Without a manager the old entries stay, which is why SelectInDialog checks for a document.
    if (!m_hWnd || !m_manager)
        return;
    ResetContent();
    // A current pattern that the document doesn't offer is added too, or ShowCurrent would have no
    // entry to select.
    std::vector<KUxHatchPattern> patterns;
    m_manager->GetOfferedPatterns(patterns);
    if (KUxHatchPattern current; !m_manager->GetHatchIsOffered(m_current) && GetPattern(current))
        patterns.push_back(current);
    // By id, but the solid one last.
    std::ranges::sort(patterns, {}, [](const KUxHatchPattern& pattern) { return pattern.Id() - 1; });
    for (const KUxHatchPattern& pattern : patterns)
        if (pattern.Id() != kSolidHatchPattern || !pattern.Name().empty())
            QVxDialogUtil::AddStringWithData(*this, pattern.Name(), pattern.Id());
    QVxDialogUtil::AddStringWithData(*this, JAxUtil::LoadJAxMessage(MSG_HATCH_SELECT), uintptr_t(kSelectEntry));
    if (m_onLoaded)
        m_onLoaded();
    // Comes after the callback, when the entries that it adds are in the list.
    ShowCurrent();
}

void HatchPatternComboBox::ShowCurrent()
{
    if (m_hWnd)
        QVxDialogUtil::SetCurSelData(*this, m_current);
    UpdatePreview();
}

void HatchPatternComboBox::UpdatePreview()
{
    if (KUxHatchPattern pattern; m_preview && m_hWnd && IsWindowEnabled() && GetPattern(pattern))
        m_preview->SetPattern(pattern);
}

bool HatchPatternComboBox::GetPattern(KUxHatchPattern& pattern) const
{
    return m_manager && m_manager->GetUnmodifiedPattern(m_current, pattern);
}

bool HatchPatternComboBox::IsSolidPattern() const
{
    return m_manager && m_manager->IsSolidPattern(m_current);
}

// --- Changes ---------------------------------------------------------------------------------------------------------

// The parent hears only of another pattern, and of entries that it has added itself: their data lies below −1.
BOOL HatchPatternComboBox::OnSelChange()
{
    // Narrowing to 32 signed bits turns the stored data of the last entry back into −1. With
    // m_current at 3, choosing 5 stores 5 and returns FALSE, choosing 3 again returns TRUE, and an
    // entry with −2 leaves m_current alone.
    const auto chosen = static_cast<int32_t>(QVxDialogUtil::GetCurSelData(*this));
    if (chosen == kSelectEntry)
        return SelectInDialog();
    if (chosen < kSelectEntry)
        return FALSE;
    const auto pattern = static_cast<uint32_t>(chosen);
    if (pattern == m_current)
        return TRUE;
    m_current = pattern;
    UpdatePreview();
    return FALSE;
}

bool HatchPatternComboBox::SelectInDialog()
{
    if (!m_document) // the list is still that of the last one
        return true;
    const uint32_t before = m_current;
    QVxSelectHatchPatternDlg dialog(this, m_document, m_current);
    if (dialog.DoModal() == IDOK)
        m_current = dialog.GetSelectedPattern();
    // Needed after a cancel too: the refill moves the selection from the entry that opened the
    // dialog back to m_current.
    LoadAll();
    TellLater(PatternsMayDiffer);
    return m_current == before;
}

bool HatchPatternComboBox::SetPatternsAsOffered(const std::vector<uint32_t>& ids)
{
    if (!m_manager)
        return false;
    // Works on a copy that grows in the loop, so an id given twice enters once. From {1, 2} and
    // the ids {2, 5, 5} comes {1, 2, 5}, if the manager knows 5; unknown ids are dropped.
    std::vector<uint32_t> offered = m_manager->GetOfferedHatches();
    const size_t before = offered.size();
    for (const uint32_t id : ids)
        if (KUxHatchPattern known; !std::ranges::count(offered, id) && m_manager->GetUnmodifiedPattern(id, known))
            offered.push_back(id);
    if (offered.size() == before)
        return false;

    // The parent is told before and after the request, and both calls wait for it. The boxes are
    // refilled before the last message, so the parent finds the new lists.
    OnPatternsChanging();
    m_document->ProcessChangeRequest(*MakeCounted<QVxOfferedHatchPatternsRequest>(offered));
    OnPatternsChanged();
    LoadAll();
    Tell(PatternsMayDiffer);
    return true;
}
