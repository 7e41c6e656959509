/*
 * Leads the user through three steps: select diagnoses in a tree, read what is wrong, pick a
 * treatment and apply it. Next turns the selected tree items into m_data.choices and these into
 * m_data.offered; OK applies m_data.treatment to the choices. Diagnoses show their objects through
 * the preselection set of the document, where an observer notes which diagnosis added what.
 * Questions, activation and examination can end the dialog while a method of it still runs, so
 * such methods take the serial first and ask whether it is alive before they touch members again.
 */
#include "Command/Recover/RecoverDlg.h"

#include "Command/Document/Resources.h"
#include "Command/Recover/Patients.h"
#include "Command/Recover/Resources.h"
#include "KU/Document.h"
#include "MFC/DC.h"
#include "QE/GlobalManager.h"
#include "QvQeObjects/BrowserUtil.h"
#include "QvSrv/Assembly/AssemblyUtil.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Hospital.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/UIUtil.h"

#include <algorithm>

// --- What is selected while diagnoses show their objects -------------------------------------------------------------

// Remembers which diagnosis has selected what, so that several can show their objects at once.
class QVxRecoverDlg::QVxRecoverDlgMultiselectObserver : public ZOxSelectionSetObserver
{
public:
    explicit QVxRecoverDlgMultiselectObserver(const SmartPtr<ZOxSelectionSet>& observed) : m_observed(observed)
    {
        m_observed->AddObserver(this);
    }
    ~QVxRecoverDlgMultiselectObserver() override { m_observed->RemoveObserver(this); }

    // Additions are recorded only between a call with a diagnosis and the next one with null, so
    // callers put both around Show or Apply.
    void SetCurrent(const SmartPtr<JAxDiagnosis>& diagnosis) { m_current = diagnosis; }
    void Forget(const SmartPtr<JAxDiagnosis>& diagnosis)
    {
        std::erase_if(m_records, [&](const Record& each) { return each.diagnosis == diagnosis; });
    }
    void ForgetAll() { m_records.clear(); }
    ZOxSelectionSet::List GetSelections() const
    {
        ZOxSelectionSet::List selections;
        for (const Record& each : m_records)
            selections.push_back(each.selection);
        return selections;
    }
    void SelectAll() const
    {
        // Without records the set stays as it is; it isn't emptied.
        if (!m_records.empty())
            m_observed->SetSelections(GetSelections());
    }

    void OnAdd(SmartPtr<ZOxSelectionSet> selections) override
    {
        for (const SmartPtr<ZOxSelection>& each : selections->GetSelections())
            OnAdd(each);
    }
    void OnAdd(SmartPtr<ZOxSelection> selection) override
    {
        // The pair is compared, not just the selection. An object shown by two diagnoses has two
        // records, and forgetting one diagnosis leaves it selected for the other.
        const auto isKnown = [&](const Record& each) {
            return each.diagnosis == m_current && each.selection == selection;
        };
        if (m_current && std::ranges::none_of(m_records, isKnown))
            m_records.push_back({m_current, selection});
    }

private:
    struct Record
    {
        SmartPtr<JAxDiagnosis> diagnosis;
        SmartPtr<ZOxSelection> selection;
    };

    std::vector<Record> m_records;
    SmartPtr<JAxDiagnosis> m_current;
    SmartPtr<ZOxSelectionSet> m_observed;
};

// --- The tree --------------------------------------------------------------------------------------------------------

namespace {
// The position in this array gives the image number in Insert, so the images there have to be
// added in the same order.
constexpr UINT kSigns[]{QVxBrowserUtil::ErrorIcon, QVxBrowserUtil::WarningIcon, QVxBrowserUtil::EnabledPartIcon,
                        QVxBrowserUtil::EnabledAssemblyIcon};

UINT SignOf(const JAxDiagnosis& diagnosis)
{
    return diagnosis.IsError() ? QVxBrowserUtil::ErrorIcon : QVxBrowserUtil::WarningIcon;
}

std::wstring MessageOf(const JAxDiagnosis& diagnosis)
{
    JAxStringResource message;
    diagnosis.GetMessage(message);
    return JAxUtil::LoadJAxMessage(message);
}

std::wstring NameOf(const TQuRef<TQuIDed>& object)
{
    // The name that the browser shows is preferred; an object without an entry there gives its
    // node name, and one that isn't a node an empty text.
    QExAbsPath path;
    if (const TQuRef<QExEntry> entry = QVxTreeCtrl::GetBrowserEntry(object, path))
        return QExBrowserUtil::GetShownName(*entry);
    const auto node = TQuRefCast<KYxNode>(object);
    return node ? node->GetName() : std::wstring();
}
} // namespace

QVxRecoverDlgMultiSelTreeCtrl::QVxRecoverDlgMultiSelTreeCtrl(QVxRecoverDlg& dialog) : m_dialog(dialog)
{
    SetShowStateImage(false); // these say how bad it is
}

HTREEITEM QVxRecoverDlgMultiSelTreeCtrl::Insert(const std::wstring& text, uint16_t picture, UINT sign, HTREEITEM parent)
{
    // The images are made with the first item, when the control is sure to exist, and are kept for
    // the later ones.
    if (!m_signs.GetSafeHandle()) {
        constexpr int kSize = 16;
        m_signs.Create(kSize, kSize, ILC_COLOR32 | ILC_MASK, 0, 4);
        for (const UINT each : {kSigns[0], kSigns[0], kSigns[1], kSigns[2], kSigns[3]}) { // no item can show the first
            const HICON icon = QExGlobalManager::Singleton().GetZedadaroImage(each);
            m_signs.Add(icon);
            // The image list keeps a copy of its own, so the icon has to be released here.
            DestroyIcon(icon);
        }
        SetImageList(&m_signs, TVSIL_STATE);
    }
    const HTREEITEM item = InsertTreeItem(text, picture, parent, nullptr, TVI_LAST, false);
    // State image 0 means none, hence the 1 that is added: ErrorIcon is at position 0 and gets
    // image 1, EnabledAssemblyIcon at position 3 gets image 4. The control keeps this number in
    // bits 12 to 15 of the state, so image 1 becomes 0x1000. The sign has to be one of kSigns.
    const auto index = static_cast<UINT>(std::ranges::find(kSigns, sign) - kSigns) + 1;
    SetItemState(item, index << 12, TVIS_STATEIMAGEMASK);
    return item;
}

bool QVxRecoverDlgMultiSelTreeCtrl::OnSelect(HTREEITEM item, bool on, Keys)
{
    return m_dialog.OnSelect(item, on);
}

void QVxRecoverDlgMultiSelTreeCtrl::OnSelectionSetModified()
{
    m_dialog.OnSelectionChanged();
}

void QVxRecoverDlgMultiSelTreeCtrl::_PostDrawItem(CDC* dc, HTREEITEM item, void* preDrawn)
{
    // The item is drawn first, so that the frame lies on top of it.
    QVxTreeCtrl::_PostDrawItem(dc, item, preDrawn);
    const auto entry = m_dialog.m_data.entries.find(item);
    CRect label;
    // An item that only holds several diagnoses has no entry and gets no frame. GetItemRect fails
    // for an item that isn't visible.
    if (entry == m_dialog.m_data.entries.end() || !entry->second.isMarked || !GetItemRect(item, label, TRUE))
        return;
    // Keeps the frame off the last pixel row, so that the frames of two neighbouring items don't
    // touch.
    --label.bottom;
    CBrush frame(RGB(255, 0, 0));
    dc->FrameRect(label, &frame);
}

ZOxHospitalAdministrator* QVxRecoverDlg::GetAdministrator() const
{
    auto* hospital = m_document->GetTQuDb().Interfaces().Find<QOxHospital>(JAxGuidForQOxHospital);
    return hospital ? hospital->GetHospitalAdministrator() : nullptr;
}

std::vector<JAxPatient> QVxRecoverDlg::ListPatients() const
{
    std::vector<JAxPatient> patients;
    std::vector<ZOxHospitalAdministrator*> documents;
    if (ZOxHospitalAdministrator* administrator = GetAdministrator())
        documents.push_back(administrator);
    // The list grows while it is walked, level by level, which is why an index is used and no
    // iterator. A document below two parents is taken once, and a cycle ends.
    for (size_t i = 0; i < documents.size(); ++i) {
        std::ranges::copy(QVxGetVisiblePatients(*documents[i]), std::back_inserter(patients));
        for (ZOxHospitalAdministrator* child : documents[i]->GetChildren())
            if (!std::ranges::count(documents, child))
                documents.push_back(child);
    }
    return patients;
}

// What somebody has asked for, or the only sick object that is selected.
QVxRecoverDlg::Opening QVxRecoverDlg::FindOpening() const
{
    // The request is taken out of the static variable, so it opens one dialog and not the next one
    // too. It goes before whatever is selected.
    Opening opening{.diagnosis = std::exchange(JAxHospital::s_pDiagnosisToRecover, nullptr)};
    if (opening.diagnosis)
        return opening;
    const SmartPtr<ZOxSelectionSet> selected = m_document->GetPreSelectionSet();
    int count = 0;
    // The increment is part of the condition and always true there. The patient is that of the
    // last sick selection, which matters only if it was the only one: none or two give an empty
    // opening.
    for (const SmartPtr<ZOxSelection>& each : selected->GetSelections())
        if (!each->IsHealthy() && ++count)
            opening.patient = each->GetPatient();
    // From here on the set belongs to the diagnoses, which select their own objects in it.
    selected->RemoveAll();
    return count == 1 ? opening : Opening();
}

void QVxRecoverDlg::FillTree(const Opening& opening)
{
    m_tree.RemoveAllItems();
    // The entries and the ends of the range are tree handles, which mean nothing once the items
    // are removed, so they go together.
    m_data.entries.clear();
    m_rangeStart = m_rangeEnd = nullptr;
    // OnModelChanged compares with this list to find out whether the tree has to be filled again.
    m_listed = ListPatients();
    if (ZOxHospitalAdministrator* administrator = GetAdministrator())
        Fill(TVI_ROOT, *administrator, opening);
    if (opening.patient || opening.diagnosis)
        Open(opening);
}

void QVxRecoverDlg::Fill(HTREEITEM parent, ZOxHospitalAdministrator& administrator, const Opening& opening)
{
    for (const JAxPatient& each : QVxGetVisiblePatients(administrator))
        AddPatient(parent, each, opening);
    // Here the parent exists already. Deeper down the function creates it when it is first asked
    // for.
    AddDocuments(administrator, [parent] { return parent; });
}

void QVxRecoverDlg::AddPatient(HTREEITEM parent, const JAxPatient& patient, const Opening& opening)
{
    std::vector<SmartPtr<JAxDiagnosis>> diagnoses;
    patient.diagnosis->GetOtherDiagnoses(diagnoses);
    diagnoses.push_back(patient.diagnosis);
    // The patient's own diagnosis was added last, so the first that remains is one of the others
    // if any of those is sick.
    std::erase_if(diagnoses, [](const auto& each) { return !each->IsSick(); });
    const auto object = TQuRefCast<KYxObject>(patient.object);
    if (!object || diagnoses.empty())
        return;
    const TQuRef<TQuIDed> inBrowser = patient.diagnosis->GetBrowserObject();
    const std::wstring name = NameOf(inBrowser ? inBrowser : patient.object);
    const uint16_t picture = m_tree.GetBrowserImage(inBrowser, false);
    const bool isOne = diagnoses.size() == 1;
    // One diagnosis gives one row, "name : message". Three give a row with the name and three rows
    // with messages below it. The row with the name gets no entry, and so OnSelect refuses it.
    const HTREEITEM holder =
        isOne ? parent : m_tree.Insert(name, picture, SignOf(*diagnoses.front()), parent); // can't be selected
    std::vector<HTREEITEM> selected;
    for (const SmartPtr<JAxDiagnosis>& each : diagnoses) {
        const std::wstring text = isOne ? name + L" : " + MessageOf(*each) : MessageOf(*each);
        const HTREEITEM item = m_tree.Insert(text, isOne ? picture : uint16_t(0), SignOf(*each), holder);
        // The entry has to be there before the item is selected, because OnSelect looks for it.
        m_data.entries[item] = {.patient = object, .diagnosis = each};
        // A requested diagnosis selects exactly its own row, a requested patient the first of its
        // rows.
        if (each == opening.diagnosis || (opening.patient == patient.object && each == diagnoses.front()))
            selected.push_back(item);
    }
    for (const HTREEITEM item : selected)
        m_tree.SelectItem(item, true, true);
}

// A document without patients is only listed when there are some below it.
void QVxRecoverDlg::AddDocuments(ZOxHospitalAdministrator& administrator, const std::function<HTREEITEM()>& getParent)
{
    for (ZOxHospitalAdministrator* child : administrator.GetChildren()) {
        // Only a document with patients of its own is filled later. One without is looked through
        // at once, as nobody could tell otherwise whether something below it has to be listed.
        if (!QVxGetVisiblePatients(*child).empty()) {
            const HTREEITEM item = AddDocument(getParent(), *child);
            TVITEM withButton;
            withButton.mask = TVIF_HANDLE | TVIF_CHILDREN;
            withButton.hItem = item;
            withButton.cChildren = 1; // they come when the user opens it
            m_tree.SetItem(&withButton);
            // The item counts as closed, so that the button opens it.
            m_tree.SetItemState(item, 0, TVIS_EXPANDED);
            continue;
        }
        HTREEITEM own = nullptr;
        // The item is created by the first descendant that needs a parent, and used again by the
        // next. If two children of an empty document have patients, the first call adds the
        // document and the second returns the same item; if none has, the document never appears.
        // The calls go up through several empty levels in the same way.
        AddDocuments(*child, [&] { return own = own ? own : AddDocument(getParent(), *child); });
    }
}

HTREEITEM QVxRecoverDlg::AddDocument(HTREEITEM parent, ZOxHospitalAdministrator& document)
{
    const ZOxSceneDoc& shown = *document.GetDocument();
    const bool isAssembly = shown.GetDocumentType() == QOxDocument::AssemblyDocument;
    const HTREEITEM item =
        m_tree.Insert(shown.GetTitle(), 0,
                      isAssembly ? QVxBrowserUtil::EnabledAssemblyIcon : QVxBrowserUtil::EnabledPartIcon, parent);
    // An entry with a component and no diagnosis is a document: it can't be selected, but
    // FillDocument and ActivateDocument find their way by it.
    m_data.entries[item] = {.component = KYxComponent::Of(shown.GetTQuDb())};
    return item;
}

bool QVxRecoverDlg::FillDocument(HTREEITEM item, const Opening& opening)
{
    const auto entry = m_data.entries.find(item);
    // An item that has children was filled before, so a second call adds nothing twice and returns
    // false.
    if (entry == m_data.entries.end() || !entry->second.component || m_tree.GetChildItem(item))
        return false;
    auto* hospital = TQu::InterfaceSet(entry->second.component).Find<QOxHospital>(JAxGuidForQOxHospital);
    if (hospital)
        Fill(item, *hospital->GetHospitalAdministrator(), opening);
    // True only if something was added; Open relies on it to come to an end.
    return m_tree.GetChildItem(item) != nullptr;
}

void QVxRecoverDlg::Open(const Opening& opening)
{
    // Each round fills one more document, and AddPatient selects the wanted row when it comes
    // along. It ends with a selection, or when no document can be filled any more.
    while (m_tree.GetSelSet().empty()) {
        // Collected beforehand, because FillDocument adds entries to the map.
        std::vector<HTREEITEM> documents;
        for (const auto& [item, entry] : m_data.entries)
            if (entry.component)
                documents.push_back(item);
        if (std::ranges::none_of(documents, [&](HTREEITEM item) { return FillDocument(item, opening); }))
            return;
    }
    // Opens everything above the selected row, or it would remain hidden.
    for (HTREEITEM item = m_tree.GetParentItem(m_tree.GetSelSet().back()); item; item = m_tree.GetParentItem(item))
        m_tree.Expand(item, TVE_EXPAND);
    m_tree.EnsureVisible(m_tree.GetSelSet().back());
}

void QVxRecoverDlg::OnItemExpanding(NMHDR* header, LRESULT* result)
{
    const auto& change = *reinterpret_cast<NMTREEVIEW*>(header);
    // Only the first opening fills the document and moves the selection. When it is opened again
    // FillDocument returns false and the selection stays.
    if (change.action & TVE_EXPAND && FillDocument(change.itemNew.hItem, {})) {
        HTREEITEM first = m_tree.GetChildItem(change.itemNew.hItem);
        if (!m_data.entries.contains(first)) // it has several diagnoses
            first = m_tree.GetChildItem(first);
        m_tree.UnselectAllItems();
        m_tree.SelectItem(first, true, true);
    }
    *result = 0;
}

// The keys move only the caret of such a tree. Here the selection goes with it, and grows while Shift is held.
void QVxRecoverDlg::OnCaretMoved(NMHDR* header, LRESULT* result)
{
    const auto& change = *reinterpret_cast<NMTREEVIEW*>(header);
    *result = 0;
    // SelectItem at the end of this method notifies as well, but not as a key, so it ends here.
    // The mouse has already selected what it should.
    if (change.action != TVC_BYKEYBOARD)
        return;
    const HTREEITEM item = change.itemNew.hItem, before = change.itemOld.hItem;
    // With the rows A, B, C, D and the caret on B, Shift and Down keep B as the start and select B
    // and C. Without Shift the start moves along with the caret. If the caret didn't come from the
    // end of the last range, the range starts anew at the row that it left.
    if (!(QVxTreeCtrl::GetKeyState() & QVxTreeCtrl::ShiftKey) || !before)
        m_rangeStart = item;
    else if (!m_rangeStart || m_rangeEnd != before) // the mouse was used since
        m_rangeStart = before;
    m_rangeEnd = item;
    m_tree.UnselectAllItems();
    const auto list = [this](HTREEITEM from, HTREEITEM to) {
        // Walks down the visible rows. If the end isn't met before the last row, it lies above the
        // start and the result is empty; the caller then asks with both exchanged.
        std::vector<HTREEITEM> items{from};
        while (items.back() && items.back() != to)
            items.push_back(m_tree.GetNextVisibleItem(items.back()));
        return items.back() ? items : std::vector<HTREEITEM>();
    };
    std::vector<HTREEITEM> range = list(m_rangeStart, item);
    if (range.empty())
        range = list(item, m_rangeStart);
    // OnSelect can refuse some of these rows, such as documents, so the range may have gaps.
    for (const HTREEITEM each : range)
        m_tree.SelectItem(each, true, false);
    m_tree.CTreeCtrl::SelectItem(item); // also on a document, from which the keys go on
}

bool QVxRecoverDlg::OnSelect(HTREEITEM item, bool on)
{
    // Uses find, because the index operator would add an empty entry for a row that has none.
    const auto entry = m_data.entries.find(item);
    // Once the treatment is applied or the command is cancelled, the selection no longer changes.
    if (m_isApplied || entry == m_data.entries.end() || !entry->second.diagnosis)
        return false;
    // The treatment is a command of one document.
    const auto isElsewhere = [&, document = TQu::DatabaseOf(entry->second.patient)](HTREEITEM other) {
        return TQu::DatabaseOf(m_data.entries[other].patient) != document;
    };
    // Concerns only what is added; deselecting is possible at any time before the end.
    if (on && std::ranges::any_of(m_tree.GetSelSet(), isElsewhere))
        return false;
    // When the tree is filled again after a change of the model, the window mustn't come to the
    // front by itself.
    if (!m_isFollowing)
        KAxDocUtil::BringToFront(m_document);
    ShowOne(entry->second.diagnosis, on);
    if (m_data.isInRootCauseMode) {
        ClearMarks();
        // The frames follow the choices that were collected last, by Next or by ChooseRelated, and
        // not the rows that are selected just now.
        for (const RecoverData::Choice& each : m_data.choices)
            MarkRelated(*each.diagnosis);
    }
    return true;
}

void QVxRecoverDlg::OnSelectionChanged()
{
    // The tree can report changes while the dialog has no window. From the second step on,
    // ShowStep alone decides about this button.
    if (CWnd* next = m_hWnd ? GetDlgItem(IDC_RECOVER_NEXT) : nullptr; next && m_step <= 1)
        next->EnableWindow(!m_tree.GetSelSet().empty());
}

void QVxRecoverDlg::ClearMarks()
{
    for (auto& [item, entry] : m_data.entries)
        entry.isMarked = false;
    m_tree.Invalidate();
}

namespace {
std::vector<JAxPatient> FindRelatedPatients(const TQuRef<TQuIDed>& patient, const JAxDiagnosis& diagnosis)
{
    std::vector<JAxPatient> related;
    // Without a patient or its document the result is empty, which callers take as: nothing is
    // related.
    if (const ZOxSceneDoc* document = patient ? KAxDocUtil::DocumentOf(patient) : nullptr)
        diagnosis.GetRelatedPatients(*document->GetHospital(patient), related);
    return related;
}
} // namespace

void QVxRecoverDlg::MarkRelated(JAxDiagnosis& diagnosis)
{
    for (const JAxPatient& each : FindRelatedPatients(diagnosis.GetBrowserObject(), diagnosis))
        if (const HTREEITEM item = m_data.FindItem(each.diagnosis.get()))
            m_data.entries[item].isMarked = true;
    m_tree.Invalidate();
}

void QVxRecoverDlg::OnModelChanged()
{
    const auto isSame = [](const JAxPatient& a, const JAxPatient& b) {
        return a.object == b.object && a.diagnosis == b.diagnosis;
    };
    // The treatment changes the model itself, which must not refill the tree. Otherwise the order
    // counts too: the same patients in another order are a difference.
    if (m_isApplied || std::ranges::equal(ListPatients(), m_listed, isSame))
        return;
    // Diagnoses are remembered and not items, because FillTree removes all items.
    std::vector<SmartPtr<JAxDiagnosis>> selected;
    for (const HTREEITEM item : m_tree.GetSelSet())
        selected.push_back(m_data.entries[item].diagnosis);
    m_isFollowing = true;
    FillTree({});
    // What is no longer listed drops out of the selection, and so does what lies in a document
    // that is closed again in the new tree.
    for (const SmartPtr<JAxDiagnosis>& each : selected)
        if (const HTREEITEM item = m_data.FindItem(each.get()))
            m_tree.SelectItem(item, true, true);
    m_isFollowing = false;
    const auto isGone = [&](const RecoverData::Choice& each) { return !m_data.FindItem(each.diagnosis.get()); };
    // The later steps describe the choices. If one of them has no row any more, the user has to
    // select again.
    if (m_step > 1 && std::ranges::any_of(m_data.choices, isGone))
        ShowStep(1);
}

// --- The dialog ------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxRecoverDlg, QVxResizableDlg)
ON_BN_CLICKED(IDC_RECOVER_NEXT, OnNext)
ON_BN_CLICKED(IDC_RECOVER_BACK, OnBack)
ON_BN_CLICKED(IDC_RECOVER_EXAMINE, OnExamine)
ON_BN_CLICKED(IDC_RECOVER_TOGGLE, OnToggle)
ON_LBN_SELCHANGE(IDC_RECOVER_TREATMENTS, OnTreatment)
ON_NOTIFY(TVN_ITEMEXPANDING, IDC_RECOVER_TREE, OnItemExpanding)
ON_NOTIFY(TVN_SELCHANGED, IDC_RECOVER_TREE, OnCaretMoved)
END_MESSAGE_MAP()

bool QVxRecoverDlg::s_isShown = true;

void QVxRecoverSteps::Attach(CWnd& dialog)
{
    // A COLORREF has its bytes in the order blue, green, red: 0x945C3C is red 60, green 92 and
    // blue 148.
    constexpr COLORREF kBlue = 0x945C3C, kLight = 0xF7F7EF;
    for (int i = 0; i < 3; ++i) {
        constexpr UINT kIds[]{IDC_RECOVER_STEP_1, IDC_RECOVER_STEP_2, IDC_RECOVER_STEP_3};
        buttons[i].Attach(kIds[i], &dialog, kBlue, kLight, kLight, 0);
        // The buttons only show where the user is; a click on them does nothing.
        buttons[i].EnableWindow(FALSE);
    }
}

void QVxRecoverSteps::Activate(int step)
{
    constexpr COLORREF kBlue = 0x945C3C, kLight = 0xF7F7EF;
    // Steps count from 1 and buttons from 0, so step 2 exchanges the colours of buttons[1] and
    // gives the other two the usual ones.
    for (int i = 0; i < 3; ++i)
        i + 1 == step ? buttons[i].SetColor(kLight, kBlue) : buttons[i].SetColor(kBlue, kLight);
}

QVxRecoverDlg::QVxRecoverDlg(RecoverData& data, ZOxSceneDoc* document, CCmdTarget* owner, CWnd* parent)
    : QVxResizableDlg(IDD_RECOVER, owner, parent), m_data(data), m_document(document),
      m_observer(std::make_unique<QVxRecoverDlgMultiselectObserver>(document->GetPreSelectionSet()))
{
}

// Stands here and not in the header, because the class of the observer has to be complete where
// its pointer is destroyed.
QVxRecoverDlg::~QVxRecoverDlg() = default;

std::span<const QVxDialogContextualCommandPair> QVxRecoverDlg::GetContextualCommands() const
{
    // The span that is returned only refers to the array, which therefore has to be static.
    static constexpr QVxDialogContextualCommandPair kCommands[]{
        {IDCANCEL, ZOX_CONTEXTUAL_CANCEL, false, IDCANCEL},
        {IDC_RECOVER_BACK, ZOX_CONTEXTUAL_BACK, false, IDC_RECOVER_BACK},
        {IDC_RECOVER_NEXT, ZOX_CONTEXTUAL_COMMIT, true, IDC_RECOVER_NEXT},
        {IDOK, ZOX_CONTEXTUAL_OK, true, IDOK},
    };
    return kCommands;
}

BOOL QVxRecoverDlg::OnInitDialog()
{
    static constexpr Control kControls[]{
        {IDC_RECOVER_BACK, 100, 100, 100, 100},
        {IDC_RECOVER_NEXT, 100, 100, 100, 100},
        {IDCANCEL, 100, 100, 100, 100},
        {IDOK, 100, 100, 100, 100},
        {IDC_RECOVER_EXAMINE, 100, 100, 100, 100},
        {IDC_RECOVER_TOGGLE, 100, 100, 100, 100},
        {IDC_RECOVER_TREE, 0, 0, 100, 100},
        {IDC_RECOVER_DESCRIPTION, 0, 0, 100, 100},
        {IDC_RECOVER_TREATMENTS, 0, 0, 100, 100},
        {},
    };
    EnableMinSizeCheck(kDivider, true);
    // Both controls have to be attached before FillTree and ShowStep use them.
    m_tree.SubclassDlgItem(IDC_RECOVER_TREE, this);
    m_treatments.SubclassDlgItem(IDC_RECOVER_TREATMENTS, this);
    QVxResizableDlg::OnInitDialog();
    RegisterControlMap(kControls);
    m_steps.Attach(*this);

    FillTree(FindOpening());
    if (m_tree.GetSelSet().empty()) {
        HTREEITEM item = m_tree.GetRootItem();
        // When nothing was asked for, this follows the first child down to a row without children
        // and fills documents on the way. From a document over a row with a name it arrives at the
        // first diagnosis, which can be selected.
        for (; item && (m_tree.GetChildItem(item) || FillDocument(item, {})); item = m_tree.GetChildItem(item))
            m_tree.Expand(item, TVE_EXPAND);
        if (item)
            m_tree.SelectItem(item, true, true);
        if (item)
            m_tree.EnsureVisible(item);
    }
    ShowStep(1);
    return FALSE; // it has given the focus itself
}

// --- Steps -----------------------------------------------------------------------------------------------------------

void QVxRecoverDlg::ShowStep(int step)
{
    // Objects that were hidden in the second step are shown again when it is left, whether
    // forwards or backwards.
    if (m_step == 2 && !s_isShown)
        OnToggle();
    m_step = step;
    m_steps.Activate(step);
    const auto show = [&](int id, bool isShown) { GetDlgItem(id)->ShowWindow(isShown ? SW_SHOW : SW_HIDE); };
    show(IDC_RECOVER_CAPTION_1, step == 1);
    show(IDC_RECOVER_CAPTION_2, step == 2);
    show(IDC_RECOVER_CAPTION_3, step == 3);
    show(IDC_RECOVER_TREE, step == 1);
    show(IDC_RECOVER_DESCRIPTION, step == 2);
    show(IDC_RECOVER_TREATMENTS, step == 3);
    show(IDOK, step == 3);
    show(IDCANCEL, step != 3);
    // Both are hidden at first; ShowWhatIsWrong shows one of them again if the choice allows it.
    show(IDC_RECOVER_TOGGLE, false);
    show(IDC_RECOVER_EXAMINE, false);
    // The first step needs a selected row and the second a treatment that is offered, so OnNext
    // collects these before it comes here. In the third there is nothing to go on to.
    const bool canGoOn = step == 1 ? !m_tree.GetSelSet().empty() : step == 2 && !m_data.offered.empty();
    GetDlgItem(IDC_RECOVER_NEXT)->EnableWindow(canGoOn);
    GetDlgItem(IDC_RECOVER_BACK)->EnableWindow(step > 1);
    GetDlgItem(IDOK)->EnableWindow(step == 3);
    // Must come before ShowWhatIsWrong, which takes the default button for the focus. If nothing
    // can be done, that is Cancel.
    SetDefID(step == 3 ? UINT(IDOK) : step == 2 && !canGoOn ? UINT(IDCANCEL) : UINT(IDC_RECOVER_NEXT));
    if (step == 2)
        ShowWhatIsWrong();
    else if (step == 3)
        ShowTreatments();
    // The second step has set the focus already, to a button that depends on the diagnosis.
    if (step != 2)
        GotoDlgCtrl(step == 1 ? static_cast<CWnd*>(&m_tree) : &m_treatments);
}

void QVxRecoverDlg::ShowWhatIsWrong()
{
    const std::vector<RecoverData::Choice>& chosen = m_data.choices;
    if (chosen.empty())
        return;
    // The lower 16 bits hold the number of the button, the upper ones only a flag.
    CWnd* focused = GetDlgItem(GetDefID() & 0xFFFF);
    if (chosen.size() > 1) {
        std::wstring text = JAx::LoadJAxMessage(MSG_RECOVER_COUNT, static_cast<int>(chosen.size()));
        // Two choices give the message with the count and then, each after an empty line, "1. "
        // and "2. " with their descriptions.
        for (size_t i = 0; i < chosen.size(); ++i)
            text += L"\r\n\r\n" + std::to_wstring(i + 1) + L". " + chosen[i].diagnosis->GetDescription();
        SetDlgItemText(IDC_RECOVER_DESCRIPTION, text);
    } else
        SetDlgItemText(IDC_RECOVER_DESCRIPTION, chosen.front().diagnosis->GetDescription());

    UINT button = 0;
    // Examining works for one diagnosis only, so several get the button that hides and shows their
    // objects.
    if (chosen.size() == 1 && chosen.front().diagnosis->GetProbe()) {
        SetDlgItemText(button = IDC_RECOVER_EXAMINE, JAxUtil::LoadJAxMessage(MSG_RECOVER_EXAMINE));
        chosen.front().diagnosis->Show();
    } else if (chosen.size() > 1 || chosen.front().diagnosis->CanShow()) {
        SetDlgItemText(button = IDC_RECOVER_TOGGLE, JAxUtil::LoadJAxMessage(MSG_RECOVER_HIDE));
        // Selecting the rows has shown the objects, so the button begins with hiding them.
        s_isShown = true;
    }
    if (button) {
        focused = GetDlgItem(static_cast<int>(button));
        focused->ShowWindow(SW_SHOW);
    }
    if (focused)
        GotoDlgCtrl(focused);
}

void QVxRecoverDlg::ShowTreatments()
{
    const std::wstring hidden = JAxUtil::LoadJAxMessage(MSG_TREAT_HIDDEN);
    m_treatments.ResetContent();
    // Stays null if no line is added, and Treat then does nothing.
    m_data.treatment = nullptr;
    for (size_t i = 0; i < m_data.offered.size(); ++i)
        if (const std::wstring name = JAxUtil::LoadJAxMessage(m_data.offered[i]->GetName()); name != hidden)
            m_treatments.SetItemData(m_treatments.AddString(name), i);
    if (m_treatments.GetCount() > 0) {
        m_treatments.SetCurSel(0);
        // Selecting a line from the program sends no notification, so the handler is called
        // directly.
        OnTreatment();
    }
}

void QVxRecoverDlg::OnTreatment()
{
    if (const int line = m_treatments.GetCurSel(); line >= 0)
        m_data.treatment = m_data.offered[m_treatments.GetItemData(line)];
}

void QVxRecoverDlg::OnNext()
{
    KAxDocUtil::BringToFront(m_document);
    if (m_step == 2)
        return ShowStep(3);
    if (m_step != 1)
        return;
    CollectChoices();
    CollectTreatments();
    // Taken before Validate, which can ask questions or activate another document and so end the
    // dialog. The local number can still be checked when the members are gone.
    const uint64_t serial = GetSerial();
    // Validate takes the first choice, so there has to be one.
    if (!m_data.choices.empty() && Validate() && SerialNumber::IsAlive(serial))
        ShowStep(2);
}

void QVxRecoverDlg::OnBack()
{
    if (m_step > 1)
        ShowStep(m_step - 1);
}

void QVxRecoverDlg::CollectChoices()
{
    m_data.choices.clear();
    for (const HTREEITEM item : m_tree.GetSelSet())
        if (const RecoverData::Entry& entry = m_data.entries[item]; entry.diagnosis)
            m_data.choices.push_back({.patient = entry.patient, .diagnosis = entry.diagnosis});
}

// For several patients only what can be done about each of them in the same way.
void QVxRecoverDlg::CollectTreatments()
{
    m_data.offered.clear();
    for (RecoverData::Choice& choice : m_data.choices) {
        // Each patient is asked of the handbook of its own document; without one it has no
        // treatments.
        const ZOxSceneDoc* document = choice.patient ? KAxDocUtil::DocumentOf(choice.patient) : nullptr;
        const QVxTreatmentHandbook* handbook = document ? document->UI()->GetTreatmentHandbook() : nullptr;
        QVxTreatmentHandbook::Treatments treatments;
        if (handbook)
            handbook->GetTreatments(choice.patient, choice.diagnosis.get(), treatments);
        const auto find = [&](UINT command) {
            const auto found =
                std::ranges::find(treatments, command, [](const auto& each) { return each->GetCommand(); });
            return found == treatments.end() ? nullptr : *found;
        };
        // Either is null if the handbook doesn't offer it for this patient.
        choice.deletion = find(ID_DELETE);
        choice.repair = find(ID_REPAIR_SKETCH);
        if (m_data.choices.size() == 1)
            m_data.offered = treatments;
    }
    if (m_data.choices.size() < 2)
        return;
    // Takes the treatment from the first patient that has it, so each command is offered once at
    // most. Of three patients two may be deletable: deleting is offered, and Treat passes over the
    // third.
    for (const auto own : {&RecoverData::Choice::deletion, &RecoverData::Choice::repair})
        if (const auto first = std::ranges::find_if(m_data.choices, [&](const auto& each) { return bool(each.*own); });
            first != m_data.choices.end())
            m_data.offered.push_back((*first).*own);
}

namespace {
bool AskRecover(UINT message, const std::wstring& name = {}, const std::wstring& other = {})
{
    return ZOxUIUtil::MessageBoxDummy(JAx::LoadJAxMessage(message, name, other), MB_YESNO | MB_ICONQUESTION) == IDYES;
}
} // namespace

bool QVxRecoverDlg::Validate()
{
    // A copy, because ChooseRelated can collect the choices anew while it still uses this one.
    const RecoverData::Choice choice = m_data.choices.front();
    if (!choice.patient)
        return false;
    // OnSelect allows only patients of one database together, so the first stands for all.
    if (KAxDocUtil::DocumentOf(choice.patient) != KAxDocUtil::GetActiveServerDocument())
        return ActivateDocument(choice);
    // With several choices nobody is asked about related patients.
    return m_data.choices.size() > 1 || ChooseRelated(choice);
}

// Whoever begins to edit in another place ends this command. It starts again there, with the same object.
bool QVxRecoverDlg::ActivateDocument(const RecoverData::Choice& choice)
{
    const uint64_t serial = GetSerial();
    if (!AskRecover(MSG_RECOVER_ACTIVATE) || !SerialNumber::IsAlive(serial))
        return false;
    std::vector<ZOxSceneDoc*> path;
    for (HTREEITEM item = m_data.FindItem(choice.diagnosis.get()); item; item = m_tree.GetParentItem(item))
        if (const auto entry = m_data.entries.find(item); entry != m_data.entries.end() && entry->second.component)
            path.insert(path.begin(), KAxDocUtil::DocumentOf(entry->second.component));
    path.insert(path.begin(), m_document);
    const auto* util = TQu::StaticInterfaceSet().Find<QOxAssemblyUIUtil>(JAxGuidForQOxAssemblyUIUtil);
    if (!util || !util->ActivateDocumentPath(path, choice.patient)) {
        ZOxUIUtil::OkBox(MSG_RECOVER_NOT_ACTIVE);
        return false;
    }
    // If the dialog has survived the activation, it goes on as if the document had been active
    // from the start.
    if (SerialNumber::IsAlive(serial) && m_hWnd)
        return m_data.choices.size() > 1 || ChooseRelated(choice);
    // The dialog may no longer exist here, so only the choice, which is a copy held by Validate,
    // and static data are used. FindOpening of the next dialog picks the diagnosis up.
    JAxHospital::s_pDiagnosisToRecover = choice.diagnosis;
    if (VOxSceneView* view = VOxSceneUtil::GetActiveView())
        view->PostMessage(WM_COMMAND, ID_RECOVER);
    return false;
}

// What depends on other patients is healthy once these are.
bool QVxRecoverDlg::ChooseRelated(const RecoverData::Choice& choice)
{
    // Asks the hospital for what it says now, since the row may stand for another diagnosis of the
    // same patient.
    const SmartPtr<JAxDiagnosis> current =
        KAxDocUtil::DocumentOf(choice.patient)->GetHospital(choice.patient)->GetDiagnosis(choice.patient);
    const std::vector<JAxPatient> related =
        current ? FindRelatedPatients(choice.patient, *current) : std::vector<JAxPatient>();
    if (related.empty())
        return true;
    const std::wstring name = NameOf(choice.patient);
    // Only the first time is the user asked. After that, a choice that still depends on others
    // gets a message and is accepted.
    if (std::exchange(m_data.isInRootCauseMode, true)) {
        ZOxUIUtil::MessageBoxDummy(JAx::LoadJAxMessage(MSG_RECOVER_STILL_RELATED, name));
        return true;
    }
    MarkRelated(*current);
    const uint64_t serial = GetSerial();
    if (related.size() > 1)
        return !AskRecover(MSG_RECOVER_SEVERAL_RELATED, name);
    // No keeps the choice and goes on. If the dialog has ended meanwhile the result is true as
    // well, because OnNext checks for that itself.
    if (!AskRecover(MSG_RECOVER_RELATED, name, NameOf(related.front().object)) || !SerialNumber::IsAlive(serial))
        return true;
    std::vector<SmartPtr<JAxDiagnosis>> diagnoses{related.front().diagnosis};
    related.front().diagnosis->GetOtherDiagnoses(diagnoses);
    // The related patient's own diagnosis may be healthy while another one isn't, so the first
    // sick one is taken. Without a row for it the old choice remains.
    const auto sick = std::ranges::find_if(diagnoses, [](const auto& each) { return each->IsSick(); });
    if (const HTREEITEM item = sick == diagnoses.end() ? nullptr : m_data.FindItem(sick->get())) {
        m_tree.UnselectAllItems();
        m_tree.SelectItem(item, true, true);
        // OnNext has collected before this and goes straight on to the second step, so both have
        // to be done again for the new selection.
        CollectChoices();
        CollectTreatments();
    }
    return true;
}

// --- What is seen in the scene ---------------------------------------------------------------------------------------

void QVxRecoverDlg::ShowOne(const SmartPtr<JAxDiagnosis>& diagnosis, bool isShown)
{
    if (KAxDocUtil::GetActiveDocument() == m_document) { // diagnoses show their objects in front
        // While this is set, the observer records what the diagnosis selects as belonging to it.
        m_observer->SetCurrent(diagnosis);
        isShown ? diagnosis->Show() : diagnosis->Hide();
        m_observer->SetCurrent(nullptr);
    }
    if (!isShown) {
        // Empties the set completely, also of what other diagnoses have selected. SelectAll puts
        // those back from their records once this diagnosis is forgotten.
        m_document->GetPreSelectionSet()->RemoveAll();
        m_observer->Forget(diagnosis);
    }
    m_observer->SelectAll();
}

void QVxRecoverDlg::ShowAll(bool isShown)
{
    for (const RecoverData::Choice& each : m_data.choices)
        ShowOne(each.diagnosis, isShown);
}

void QVxRecoverDlg::OnToggle()
{
    KAxDocUtil::BringToFront(m_document);
    // Works with the old value, so the variable may change only afterwards. The label names what
    // the next click does.
    ShowAll(!s_isShown);
    s_isShown = !s_isShown;
    SetDlgItemText(IDC_RECOVER_TOGGLE, JAxUtil::LoadJAxMessage(s_isShown ? MSG_RECOVER_HIDE : MSG_RECOVER_SHOW));
}

void QVxRecoverDlg::OnExamine()
{
    if (m_data.choices.size() != 1)
        return;
    // Keeps the diagnosis while the examination runs, during which the choices can change.
    const SmartPtr<JAxDiagnosis> diagnosis = m_data.choices.front().diagnosis;
    const uint64_t serial = GetSerial();
    KAxDocUtil::BringToFront(m_document);
    // Its objects are hidden during the examination and shown again at the end, if the dialog is
    // still there.
    ShowOne(diagnosis, false);
    if (const JAxDiagnosis::ProbeFn examine = diagnosis->GetProbe())
        examine(diagnosis.get(), this);
    if (!SerialNumber::IsAlive(serial) || !m_hWnd)
        return;
    ShowWindow(SW_SHOW);
    SetDlgItemText(IDC_RECOVER_EXAMINE, JAxUtil::LoadJAxMessage(MSG_RECOVER_EXAMINE_AGAIN));
    ShowOne(diagnosis, true);
}

// --- The end ---------------------------------------------------------------------------------------------------------

void QVxRecoverDlg::OnOK()
{
    // Refuses to finish before a treatment could be picked.
    if (m_step != 3)
        return;
    // Set first, because hiding and treating change the selection and the model, and neither may
    // reach the tree any more.
    m_isApplied = true;
    KAxDocUtil::BringToFront(m_document);
    ShowAll(false);
    // The observer starts empty, so that what it holds after Treat comes from the treatments
    // alone. Treat still reads the choices, which are therefore cleared after it.
    m_observer->ForgetAll();
    Treat();
    m_data.choices.clear();
    QVxResizableDlg::OnOK();
}

void QVxRecoverDlg::Treat()
{
    if (!m_data.treatment)
        return;
    // The commands that the treatments start come after this one has ended, and with it what was selected.
    const auto patients = MakeCounted<ZOxSelectionSet>();
    // Captures no member of the dialog, which may be gone when this runs. The set is shared: it is
    // still empty here and gets its content at the end of this method.
    PostWork([document = m_document, serial = m_document->GetSerial(), patients] {
        if (SerialNumber::IsAlive(serial))
            document->GetPreSelectionSet()->SetSelections(patients);
    });
    const UINT command = m_data.treatment->GetCommand();
    for (const RecoverData::Choice& each : m_data.choices) {
        // A single patient gets exactly what was picked in the list. Several get their own
        // treatment for the same command, and those without one are left out.
        const std::shared_ptr<const QVxTreatment> treatment = m_data.choices.size() == 1    ? m_data.treatment
                                                              : command == ID_DELETE        ? each.deletion
                                                              : command == ID_REPAIR_SKETCH ? each.repair
                                                                                            : nullptr;
        if (!treatment)
            continue;
        m_observer->SetCurrent(each.diagnosis);
        const TQuIDed*& treated = JAxHospitalSuppressMessagesForChronicPatients::s_pPatientBeingTreatedByDesignDoctor;
        // Names the patient only while its treatment runs; it has to be null again before the next
        // one.
        treated = each.patient.GetTarget();
        treatment->Apply(each.patient, m_document, each.diagnosis.get());
        treated = nullptr;
        m_observer->SetCurrent(nullptr);
    }
    // Now the posted work finds what all the treatments have selected, each recorded under its
    // diagnosis.
    patients->SetSelections(m_observer->GetSelections());
}

void QVxRecoverDlg::OnCancel()
{
    // As in OnOK the tree is frozen first, and the objects are hidden while the choices still say
    // which they are.
    m_isApplied = true;
    ShowAll(false);
    m_data.choices.clear();
    m_document->GetPreSelectionSet()->RemoveAll();
    QVxResizableDlg::OnCancel();
}
