/*
 * Ties the controls of the sketch page to m_data, a copy of the document's settings. The
 * constructor registers callbacks for the controls that show a value, read it back and check it,
 * and conditions under which controls can be used. The callbacks hold references into m_data and
 * to the page's own edits, so the page must stay where it is while they exist. The bounds of line
 * weights are kept in centimetres and converted on the way to the screen and back. OnApply packs
 * the copy into a request for the sheet.
 */
#include "Control/DocumentSettings/SketchPage.h"

#include "Control/DocumentSettings/Sketch/Resources.h"
#include "Control/DocumentSettings/Units/Resources.h"
#include "MFC/App.h"
#include "Pravik/EditCtrl.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/UIUtil.h"

namespace {
constexpr int32_t kMostLines = 512;
constexpr double kWidestRange = 99999;
// Widths are at the even places 0, 2, 4 and 6, bounds at 1, 3 and 5. The bound before a given one
// is therefore two places back.
constexpr size_t kRangesWithBounds = 7; // four widths, and the three bounds between them
} // namespace

QVxSketchPage::QVxSketchPage(ZOxSceneDoc* document, ZOxExtendPropSheet* sheet)
    : QVxDialogWithFields(IDD_DOC_SKETCH_PAGE), m_document(document), m_sheet(sheet), m_data(document),
      m_snapX(KYxUnitManager::Of(document->GetTQuDb()), QVxRealEditCtrlBase::Length, MSG_SNAP_X_WRONG),
      m_snapY(KYxUnitManager::Of(document->GetTQuDb()), QVxRealEditCtrlBase::Length, MSG_SNAP_Y_WRONG),
      m_bendRadius(KYxUnitManager::Of(document->GetTQuDb()), QVxRealEditCtrlBase::Length, MSG_BEND_RADIUS_WRONG)
{
    KYxSketchOptions& options = m_data.options;
    AddValue(IDC_SKETCH_SNAP_X, m_snapX, options.snapX);
    AddValue(IDC_SKETCH_SNAP_Y, m_snapY, options.snapY);
    AddValue(IDC_BEND_RADIUS, m_bendRadius, options.bendRadius);
    fields.Number(IDC_SKETCH_SNAPS, options.snapsPerLine, 1, kMostLines, IDC_SKETCH_SNAPS_SPIN);
    fields.Number(IDC_SKETCH_LINES, options.linesPerMajor, 1, kMostLines, IDC_SKETCH_LINES_SPIN);

    KYxLineWeightDisplay& weights = m_data.lineWeights;
    fields.Check(IDC_SHOW_LINE_WEIGHTS, weights.isShown);
    fields.Choice(weights.isAsDrawn, {{IDC_LINE_WEIGHTS_AS_DRAWN, true}, {IDC_LINE_WEIGHTS_BY_RANGE, false}});
    AddRange(IDC_LINE_WEIGHT_RANGE_1, 1, MSG_LINE_WEIGHT_RANGE_1_WRONG);
    AddRange(IDC_LINE_WEIGHT_RANGE_2, 3, MSG_LINE_WEIGHT_RANGE_2_WRONG);
    AddRange(IDC_LINE_WEIGHT_RANGE_3, 5, MSG_LINE_WEIGHT_RANGE_3_WRONG);

    fields.EnableWhile([&] { return weights.isShown; }, {IDC_LINE_WEIGHTS_AS_DRAWN, IDC_LINE_WEIGHTS_BY_RANGE});
    fields.EnableWhile([this] { return AreRangesUsed(); },
                       {IDC_LINE_WEIGHT_RANGE_1, IDC_LINE_WEIGHT_RANGE_2, IDC_LINE_WEIGHT_RANGE_3});
    fields.EnableWhile([this] { return KAxDocUtil::CanChangeSettings(*m_document); },
                       {IDC_SKETCH_SNAP_X, IDC_SKETCH_SNAP_Y, IDC_BEND_RADIUS, IDC_SKETCH_SNAPS, IDC_SKETCH_LINES,
                        IDC_SKETCH_SNAPS_SPIN, IDC_SKETCH_LINES_SPIN, IDC_SHOW_LINE_WEIGHTS, IDC_LINE_WEIGHTS_AS_DRAWN,
                        IDC_LINE_WEIGHTS_BY_RANGE, IDC_LINE_WEIGHT_RANGE_1, IDC_LINE_WEIGHT_RANGE_2,
                        IDC_LINE_WEIGHT_RANGE_3});
}

void QVxSketchPage::AddValue(UINT id, Edit& edit, std::wstring& setting)
{
    edit.SetLowerRange(0, false);
    fields.Add(
        id, [&, this] { edit.Show(setting, KYxModelingSettings::GetUsualSnap(m_document->GetTQuDb())); },
        [&] {
            // Text with a fault leaves the setting at its last good value, so m_data doesn't take
            // over half-typed input.
            if (edit.FindFault().empty())
                setting = edit.GetSetting();
        },
        [this, id, &edit](CDataExchange* exchange) {
            // The edit is attached on the first load and kept from then on. On the way back a
            // hidden edit is passed over: OnInitDialog hides the bend radius where the data has
            // none, and the user couldn't correct what he can't see.
            if (!exchange->m_bSaveAndValidate) {
                if (!edit.m_hWnd)
                    edit.Attach(id, this);
            } else if (edit.IsWindowVisible() && !edit.CommitOrGoBack()) {
                // Fail leaves by an exception, so the control that gets the focus back has to be
                // named before it.
                exchange->PrepareEditCtrl(int(id));
                exchange->Fail();
            }
        });
}

void QVxSketchPage::AddRange(UINT id, size_t place, uint32_t faultMessage)
{
    std::vector<double>& ranges = m_data.lineWeights.ranges;
    // Takes a decimal comma as well as a point. Text that is no number becomes -1 and is refused
    // like a negative one. The upper limit applies to the number as typed, before it is turned
    // back into centimetres. When the text is refused, bound keeps its value.
    const auto read = [this, id](double& bound) {
        CString text;
        GetDlgItemText(int(id), text);
        text.Trim().Replace(L",", L".");
        const double shown = QVxEditCtrl::ParseString(text) ? std::wcstod(text.c_str(), nullptr) : -1;
        if (shown < 0 || shown > kWidestRange)
            return false;
        bound = shown / GetRangeFactor();
        return true;
    };
    fields.Add(
        id,
        [this, id, place, &ranges] {
            // With too few entries the edit is left as it is, since there is nothing at this place
            // to show.
            if (place >= ranges.size())
                return;
            CString text;
            text.Format(L"%0.4lf", ranges[place] * GetRangeFactor());
            SetDlgItemText(int(id), text);
        },
        [place, &ranges, read] {
            double bound = 0;
            if (place < ranges.size() && read(bound))
                ranges[place] = bound;
        },
        [this, id, place, &ranges, read, faultMessage](CDataExchange* exchange) {
            double bound = 0;
            // AreRangesUsed also proves that there are seven entries, so the places need no check
            // after it. The comparison uses the stored bound; read just confirms that the text is
            // usable. Bounds must be above 0 and must not fall: 0.05 and then 0.05 passes, 0.05
            // and then 0.03 doesn't. Place 1 has no bound before it, and place - 2 would wrap
            // around.
            if (!exchange->m_bSaveAndValidate || !AreRangesUsed() ||
                (read(bound) && ranges[place] > 0 && (place == 1 || ranges[place] >= ranges[place - 2])))
                return;
            exchange->PrepareEditCtrl(int(id));
            AfxMessageBox(JAxUtil::LoadJAxMessage(faultMessage), MB_OK | MB_ICONERROR);
            exchange->Fail();
        });
}

bool QVxSketchPage::AreRangesUsed() const
{
    const KYxLineWeightDisplay& weights = m_data.lineWeights;
    return weights.isShown && !weights.isAsDrawn && weights.ranges.size() == kRangesWithBounds;
}

bool QVxSketchPage::IsMetric() const
{
    const TQuRef<KYxUnitManager> units = KYxUnitManager::Of(m_document->GetTQuDb());
    // A document without a unit manager counts as metric.
    const KYxUnitSimple::ECode code = units ? units->System().Length().Code() : KYxUnitSimple::Metre;
    return code == KYxUnitSimple::Metre || code == KYxUnitSimple::Micron;
}

// Showing multiplies by this and reading divides by it, so a bound survives the round trip. In
// metric units a stored 0.05 appears as 0.5000.
double QVxSketchPage::GetRangeFactor() const
{
    return IsMetric() ? 10 : 0.4;
}

BOOL QVxSketchPage::OnInitDialog()
{
    const BOOL result = QVxDialogWithFields::OnInitDialog();
    if (!m_data.hasBendRadius)
        for (const int id : {IDC_BEND_RADIUS_GROUP, IDC_BEND_RADIUS_LABEL, IDC_BEND_RADIUS_HINT, IDC_BEND_RADIUS})
            GetDlgItem(id)->ShowWindow(SW_HIDE);
    ZOxUIUtil::InitDialog(this);
    return result;
}

// The document may have other units than the last time.
BOOL QVxSketchPage::OnSetActive()
{
    // The caption and GetRangeFactor both go by IsMetric, so the unit named here is the one in
    // which the bounds appear.
    SetDlgItemText(IDC_LINE_WEIGHTS_BY_RANGE,
                   JAxUtil::LoadJAxMessage(MSG_LINE_WEIGHTS_BY_RANGE) + L" (" +
                       JAxUtil::LoadJAxMessage(IsMetric() ? MSG_UNIT_MILLIMETER : MSG_UNIT_INCH) + L")");
    return QVxDialogWithFields::OnSetActive();
}

BOOL QVxSketchPage::OnApply()
{
    QVxSketchPageData data = m_data;
    // The document's own ranges replace those in the copy alone. m_data keeps what was typed, and
    // the user finds it again when he switches the ranges on.
    if (!AreRangesUsed()) // nobody has checked what was typed there before
        data.lineWeights.ranges = QVxSketchPageData(m_document).lineWeights.ranges;
    m_sheet->AddRequest(MakeCounted<QVxSketchPageReq>(std::move(data)));
    return QVxDialogWithFields::OnApply();
}
