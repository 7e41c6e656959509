#include "Command/Measure/UIMMeasureDialog.h"

#include "Command/Measure/MeasureCmd.h"
#include "Command/Measure/MeasureDisplayListNode.h"
#include "Command/Measure/Resources.h"
#include "QvSrv/Measure/Measurement.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/View.h"

BEGIN_MESSAGE_MAP(QVxUIMMeasureDialog, QVxUIMDialog)
ON_BN_CLICKED(IDC_MEASURE_RESET, OnResetClicked)
END_MESSAGE_MAP()

QVxUIMMeasureDialog::QVxUIMMeasureDialog(QVxMeasureDlgState* state)
    : QVxUIMDialog(L"Measure", IDD_MEASURE, state), m_state(state)
{
    DescribeItem(IDC_MEASURE_RESULTS, JEVxItemClass::Table, L"results");
    DescribeItem(IDC_MEASURE_FIRST, JEVxItemClass::Table, L"first selection");
    DescribeItem(IDC_MEASURE_SECOND, JEVxItemClass::Table, L"second selection");
    DescribeItem(IDC_MEASURE_THIRD, JEVxItemClass::Table, L"third selection");
}

QVxUIMMeasureDialog::~QVxUIMMeasureDialog()
{
    Close();
}

int QVxUIMMeasureDialog::Create()
{
    return QVxUIMDialog::Create();
}

void QVxUIMMeasureDialog::PostCreated()
{
    QVxUIMDialog::PostCreated();
    for (const UINT id : {IDC_MEASURE_RESULTS, IDC_MEASURE_FIRST, IDC_MEASURE_SECOND, IDC_MEASURE_THIRD})
        GetTable(id)->SetColumns({{L"", JEVxItemClass::Label, 130}, {L"", JEVxItemClass::Label, 0}});
}

BOOL QVxUIMMeasureDialog::OnInitDialog()
{
    return QVxUIMDialog::OnInitDialog();
}

ZOxSceneDoc* QVxUIMMeasureDialog::GetDocumentHandle() const
{
    return m_state->GetActiveDocument();
}

BOOL QVxUIMMeasureDialog::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    return QVxUIMDialog::OnNotify(wParam, lParam, result);
}

JEVxTable::JEVxTableWnd* QVxUIMMeasureDialog::GetTable(UINT id) const
{
    return dynamic_cast<JEVxTable::JEVxTableWnd*>(GetItem(int(id)));
}

// --- Choices ---------------------------------------------------------------------------------------------------------

void QVxUIMMeasureDialog::OnResetClicked()
{
    m_state->Restart(false);
}

void QVxUIMMeasureDialog::ResetWithRestart()
{
    CmdApplied();
    Reset();
}

void QVxUIMMeasureDialog::Reset()
{
    m_state->ClearSelections(QVxMeasureDlgState::KeepMeasuring);
    m_state->InvalidateDisplay();
    m_state->GetMeasurement()->RemoveMeasureResult();
    ShowResults(nullptr, nullptr, nullptr, nullptr);
}

void QVxUIMMeasureDialog::SetPriority(uint32_t mode)
{
    m_state->SetDistAngle(mode);
    Reset();
    QVxMeasureCmd::SetMeasureDisSelFilterType(mode);
}

void QVxUIMMeasureDialog::OnFaceEdgePriority()
{
    SetPriority(QVxMeasurement::Distance);
}

void QVxUIMMeasureDialog::OnPartPriority()
{
    SetPriority(QVxMeasurement::PartDistance);
}

void QVxUIMMeasureDialog::OnComponentPriority()
{
    SetPriority(QVxMeasurement::ComponentDistance);
}

// --- Results ---------------------------------------------------------------------------------------------------------

void QVxUIMMeasureDialog::ShowResults(const SmartPtr<QVxMeasureValues>& values,
                                      const SmartPtr<QVxMeasureValues>& values1,
                                      const SmartPtr<QVxMeasureValues>& values2,
                                      const SmartPtr<QVxMeasureValues>& values3)
{
    const std::pair<UINT, const QVxMeasureValues*> tables[] = {{IDC_MEASURE_RESULTS, values.get()},
                                                               {IDC_MEASURE_FIRST, values1.get()},
                                                               {IDC_MEASURE_SECOND, values2.get()},
                                                               {IDC_MEASURE_THIRD, values3.get()}};
    for (const auto& [id, results] : tables) {
        JEVxTable::JEVxTableWnd* table = GetTable(id);
        if (!table)
            continue;
        table->DeleteAllRows();
        if (!results)
            continue;
        for (const auto& [result, value] : results->GetAll()) {
            std::wstring text;
            if (m_state->GetMeasurement()->GetMeasureResultbyKey(*results, result, true, text))
                table->InsertRow(table->GetRowCount(), {CString(std::to_wstring(result)), CString(text)});
        }
    }
    SelectCurrentRow();
}

void QVxUIMMeasureDialog::SelectCurrentRow()
{
    const TQuRef<QVxMeasureDisplayListNode> node = m_state->GetDisplayNode();
    const QVxMeasurement& measurement = *m_state->GetMeasurement();
    if (!node)
        return;
    node->Clear();
    const PkGePoint3d here = measurement.GetPreviewPoint1(), there = measurement.GetPreviewPoint2();
    std::wstring text;
    if (!here.isEqualTo(there) && measurement.GetValues() &&
        measurement.GetMeasureResultbyKey(*measurement.GetValues(), QVxMeasureValues::MinDistance, false, text))
        node->AddDimension(here, there, text);
    m_state->UpdateViews(ZOX_UPDATE_TRANSIENTS);
}
