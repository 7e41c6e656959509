// What the user has chosen in the dialog that places a member of a family. The dialog writes it, and whoever opened the
// dialog reads it.
#pragma once

#include "MFC/String.h"
#include "tqu/Ref.h"

#include <cfloat>
#include <memory>
#include <vector>

class KYxComponent;
class KYxDeselTable;
class YAZxTableField;

// The value of a column that the table leaves to the user.
class QVxFreeData
{
public:
    virtual ~QVxFreeData() = default;

    CString CurValue() const { return currentValue; }

    int row = -1, column = -1; // of the table, where the cell with the limits is
    CString label;             // as the user knows it
    CString nominalValue;
    CString currentValue;
    bool hasLimits = false;
    double lowerLimit = -DBL_MAX, upperLimit = DBL_MAX;
};

class QVxPlaceDeselDlgData
{
public:
    QVxPlaceDeselDlgData() = default;
    QVxPlaceDeselDlgData(const QVxPlaceDeselDlgData&) = delete;
    QVxPlaceDeselDlgData& operator=(const QVxPlaceDeselDlgData&) = delete;
    virtual ~QVxPlaceDeselDlgData() = default;

    void Reset(); // all but the values that were typed

    // --- The family
    const TQuRef<KYxComponent>& GetComponent() const { return m_component; }
    void SetComponent(const TQuRef<KYxComponent>& component) { m_component = component; }
    const TQuRef<KYxDeselTable>& GetTable() const { return m_table; }
    void SetTable(const TQuRef<KYxDeselTable>& table) { m_table = table; }

    // --- Rows of the table; −1: none
    int CurRowSelected() const { return m_currentRow; }
    void SetCurRowSelected(int row) { m_currentRow = row; }
    int LastRowPreviewed() const { return m_lastRowPreviewed; }
    void SetLastRowPreviewed(int row) { m_lastRowPreviewed = row; }
    // The cells of the chosen row, with what the user has typed; empty without one.
    std::vector<YAZxTableField> GetRowFields() const;

    // --- The file of a member with values of its own
    void SetUserSpecifiedFileName(bool isSpecified) { m_isFileNameSpecified = isSpecified; }
    CString UserFileName() const { return m_fileName; } // with its folder
    void SetUserFileName(const CString& name) { m_fileName = name; }
    // Empty: the family names the file, as it does for a member without values of the user's.
    CString GetMemberFile() const;
    bool ShouldGenerateFileName() const { return m_generatesFileName; } // the name follows the chosen row
    void SetShouldGenerateFileName(bool generate) { m_generatesFileName = generate; }

    // By the column of the table; null for those that never were the user's.
    std::vector<std::unique_ptr<QVxFreeData>>& FreeData() { return m_freeData; }
    const QVxFreeData* FindFreeData(int column) const
    {
        return column >= 0 && size_t(column) < m_freeData.size() ? m_freeData[column].get() : nullptr;
    }

    // --- For other modules
    bool UserSpecifiedFileName() const { return m_isFileNameSpecified; }

private:
    int m_lastRowPreviewed = -1;
    int m_currentRow = -1;
    bool m_isFileNameSpecified = false;
    CString m_fileName;
    bool m_generatesFileName = true;
    TQuRef<KYxComponent> m_component;
    TQuRef<KYxDeselTable> m_table;
    std::vector<std::unique_ptr<QVxFreeData>> m_freeData;
};
