// The panel of the measure tool: what was measured, totals that the user adds up from it, and how it is measured and
// shown.
//
// Its operations stand in two sources: UIMMeasureDialog.cpp has the choices and the layout, MeasureTables.cpp the
// results.
#pragma once

#include "Control/Hosted/UIMDialog.h"
#include "Pravik/Table.h"
#include "VOData/Selection.h"
#include "Windows/SmartPtr.h"

#include <map>
#include <string>

class QVxMeasureDlgState;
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
    void OnFaceEdgePriority();
    void OnPartPriority();
    void OnComponentPriority();
    void Reset();
    void ResetWithRestart(); // as the user asks for it
    void EnableDualUnit(int code, bool enable);

    void PostCreated() override;
    BOOL OnInitDialog() override;
    ZOxSceneDoc* GetDocumentHandle() const override;
    std::span<const QVxDialogContextualCommandPair> GetContextualCommands() const override;

    void OnSize(UINT type, int width, int height);
    void OnContextMenu(CWnd* window, CPoint screen);

    // --- For other modules
    void SetLinearPrecision(int index);
    void SetAnglePrecision(int index);

private:
    using Table = JEVxTable::JEVxTableWnd;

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
    enum EColumn : int
    {
        LabelColumn,
        ValueColumn,
        DualColumn,
        ButtonColumn, // adds the row to a total, or deletes it from there
        SubtractColumn,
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
    struct Shown // in a table
    {
        SmartPtr<QVxMeasureValues> values;
        SmartPtr<VOxSelection> pick; // that they tell of; null for the whole measurement
    };
    struct Vector; // that is being collected from its components
    struct Section // of the panel: those that have rows
    {
        UINT title;
        std::vector<Table*> tables;
    };

    // --- Choices
    int SendTo(UINT id, UINT message, WPARAM wParam = 0, const wchar_t* text = nullptr) const;
    void OnResetClicked();
    void OnPriorityChanged();
    void OnLinearPrecisionChanged();
    void OnAnglePrecisionChanged();
    void OnDualUnitChanged();
    void OnCoordinateSystemChanged();
    void ShowMenu(CPoint screen, Table* table, int row, int column);
    void SetPriority(uint32_t mode);
    void ShowPriority();
    void ReadUnitSettings();
    void FillPrecisions();
    void FillCoordinateSystems();
    void OfferDualUnits();
    int GetDualUnit() const; // in which this panel repeats results: a DualUnit::ECode
    void ShowDualUnitColumn();
    void ShowAgain(); // after the precision or the unit has changed
    void Arrange();   // the tables that have rows share the place that there is
    int PlaceButtons(int margin);
    static std::map<const Table*, int> ShareRoom(const std::vector<Section>& sections, int room);

    // --- Tables
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override;
    void OnTableNotify(Table& table, const JEVxTableNotification& notification);
    Table* GetTable(UINT id) const;
    Table* GetTableOf(uint64_t group) const; // of results
    Table* GetTableOfSum(int sum) const;     // null when there is no such sum
    const Shown& GetShownIn(uint64_t group) const;
    void FillTable(uint64_t group);
    void AddResultRow(uint64_t group, int type, const CString& text, const CString& dualText);
    void AddVector(uint64_t group, const Vector& vector);
    uint64_t AddKey(int type, uint64_t group);
    CString FormatDualValue(int type, double value) const; // empty without a second unit
    void ActivateOnly(const Table& table);
    void SelectRow(uint64_t key);
    void SelectResultRow(uint64_t key);
    void ReferToDistance(int type);
    void PreviewResultRow(int type, uint64_t group);
    void PreviewDifference(int type, const std::wstring& label);
    void AccumulateRow(uint64_t key, bool subtract);
    void WriteAccumulatedRow(const JEVxTableRow& row, const AccumulatedRow& accumulated) const;
    void ShowTotals();
    void ForgetDeletedRows();

    // --- Copying
    void Copy(const Table& table, int row, int column) const;
    void CopyAll() const;
    std::wstring GetTableText(const Table& table, int indentation) const; // each line ends with a line feed
    std::wstring GetRowText(const JEVxTableRow& row) const;

    inline static bool s_hasDecimals = true;

    QVxMeasureDlgState* m_state;
    Shown m_shown[4]; // results, and of each pick
    std::map<uint64_t, Row> m_rowByKey;
    std::map<Row, uint64_t> m_keyOfRow;
    std::map<uint64_t, AccumulatedRow> m_accumulatedRows;
    uint64_t m_currentGroup = NoGroup;
    int m_currentType = 7; // the smallest distance
    uint64_t m_nextRowKey = FirstKey;
};
