// The panel of the measure tool: what was measured, totals that the user adds up from it, and how it is measured and
// shown.
//
// Its operations stand in two sources: UIMMeasureDialog.cpp has the choices, MeasureTables.cpp the results.
#pragma once

#include "Control/Hosted/UIMDialog.h"
#include "JAxShared/SmartPtr.h"
#include "Pravik/Table.h"
#include "pkge232/Geometry3d.h"

#include <map>
#include <string>

class QVxMeasureDlgState;
class QVxMeasurement;
class QVxMeasureValues;

class QVxUIMMeasureDialog : public QVxUIMDialog
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxUIMMeasureDialog(QVxMeasureDlgState* state);
    ~QVxUIMMeasureDialog() override;

    static bool HasDecimals() { return s_hasDecimals; } // results aren't shown as fractions

    // --- From the state
    // Of the whole measurement, and of each pick. Any of them may be missing.
    void ShowResults(const SmartPtr<QVxMeasureValues>& values, const SmartPtr<QVxMeasureValues>& values1,
                     const SmartPtr<QVxMeasureValues>& values2, const SmartPtr<QVxMeasureValues>& values3);
    void SelectCurrentRow();
    void SetNoCurrentRow() { m_currentGroup = NoGroup; }
    void SetSelectionTitle(const std::wstring& /*title*/) {}
    void SetLinearPrecision(int index);
    void SetAnglePrecision(int index);
    void OnFaceEdgePriority();
    void OnPartPriority();
    void OnComponentPriority();
    void Reset();
    void ResetWithRestart(); // as the user asks for it
    void EnableDualUnit(int code, bool enable);

    int Create() override;
    void PostCreated() override;
    BOOL OnInitDialog() override;
    ZOxSceneDoc* GetDocumentHandle() const override;

private:
    // Where a row stands: in a table, or below the group of a vector, whose key follows these.
    enum EGroup : uint64_t
    {
        NoGroup = 0,
        Accumulated = 1,
        Results = 2,
        FirstSelection = 4,
        SecondSelection = 8,
        ThirdSelection = 16,
        FirstKey = 17,
    };
    struct Row
    {
        int type; // of the result
        uint64_t group;

        auto operator<=>(const Row&) const = default;
    };
    struct AccumulatedRow
    {
        double value; // negative when it was subtracted
        int type;
    };
    struct Accumulator
    {
        UINT table;
        int category; // the type of the total
        double total = 0;
    };
    struct Vector; // that is being collected from its components

    // --- Choices
    void OnResetClicked();
    void OnPriorityChanged();
    void OnLinearPrecisionChanged();
    void OnAnglePrecisionChanged();
    void OnDualUnitChanged();
    void OnCoordinateSystemChanged();
    void OnSketchLoops();
    void SetPriority(uint32_t mode);
    void ReadUnitSettings();
    void FillCoordinateSystems();
    void ShowDualUnitColumn();
    void ShowAgain(); // after the precision or the unit has changed

    // --- Tables
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override;
    JEVxTable::JEVxTableWnd* GetTable(UINT id) const;
    JEVxTable::JEVxTableWnd* GetTableOf(uint64_t group) const;
    const QVxMeasureValues* GetResultsOf(uint64_t group) const;
    void SetSelectionHeader(uint64_t group, const QVxMeasureValues& values);
    void FillTable(uint64_t group, const QVxMeasureValues& values);
    void AddResultRow(uint64_t group, int type, const CString& text, const CString& dualText);
    void AddVector(uint64_t group, const Vector& vector);
    CString FormatDualValue(int type, double value) const; // empty without a second unit
    void ActivateOnly(JEVxTable::JEVxTableWnd* table);
    void SelectResultRow(uint64_t key);
    void PreviewResultRow(int type, uint64_t group);
    void AccumulateRow(uint64_t key, bool subtract);
    Accumulator* FindAccumulator(int category);
    void ShowTotal(const Accumulator& accumulator);
    void RecomputeTotals(JEVxTable::JEVxTableWnd* table); // after rows were deleted
    void ReformatAccumulated();

    // --- Copying
    void OnCopy();
    void OnCopyAll();
    CString GetTableText(const JEVxTable::JEVxTableWnd& table, int indentation) const;
    CString GetRowText(const JEVxTableRow& row, int indentation) const;

    inline static bool s_hasDecimals = true;

    QVxMeasureDlgState* m_state;
    std::map<uint64_t, Row> m_rowByKey;
    std::map<uint64_t, AccumulatedRow> m_accumulatedRows;
    std::map<Row, uint64_t> m_keyOfRow;
    uint64_t m_currentGroup = NoGroup;
    int m_currentType = 7;                  // the smallest distance
    Accumulator m_accumulators[5];          // distances, angles, areas, volumes, masses
    std::map<int, std::wstring> m_ucsNames; // by their place in the selector
    uint64_t m_nextRowKey = FirstKey;
};
