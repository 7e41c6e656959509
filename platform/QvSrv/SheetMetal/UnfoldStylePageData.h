// What the sheet of an unfold rule edits: a copy of the style's values. The document gets them with a request.
#pragma once

#include "ZuKy/UnfoldStyle.h"

class ZOxSceneDoc;

class QVxSheetMetalUnfoldStylePageData
{
public:
    QVxSheetMetalUnfoldStylePageData() = default; // the default values

    const TQuRef<ZUxSheetMetalUnfoldStyle>& GetUnfoldStyle() const { return m_style; }
    void SetUnfoldStyle(const TQuRef<ZUxSheetMetalUnfoldStyle>& style); // takes its values
    const ZUxSheetMetalUnfoldData& GetData() const { return m_data; }
    ZUxSheetMetalUnfoldData& GetData() { return m_data; }

    int GetUnfoldRuleType() const { return m_data.method; } // ZUxSheetMetalUnfoldStyle::UnfoldRuleType
    void SetUnfoldRuleType(int type) { m_data.method = type; }

    // --- Factors, as texts
    const std::wstring& GetKFactorLinear() const { return m_data.kFactor; }
    void SetKFactorLinear(const std::wstring& text) { m_data.kFactor = text; }
    const std::wstring& GetKFactorBackup() const { return m_data.backupKFactor; }
    void SetKFactorBackup(const std::wstring& text) { m_data.backupKFactor = text; }
    const std::wstring& GetSplineFactor() const { return m_data.splineFactor; }
    void SetSplineFactor(const std::wstring& text) { m_data.splineFactor = text; }

    // --- Bend tables: one for each thickness
    const std::wstring& GetBendTableUnit() const { return m_data.tableUnit; } // "mm"
    void SetBendTableUnit(const std::wstring& unit) { m_data.tableUnit = unit; }
    bool IsOuterAngle() const { return m_data.isOuterAngle; }
    void SetOuterAngle(bool isOuter) { m_data.isOuterAngle = isOuter; }
    double GetThicknessTolerance() const { return m_data.thicknessTolerance; }
    void SetThicknessTolerance(double tolerance) { m_data.thicknessTolerance = tolerance; }
    double GetRadiiTolerance() const { return m_data.radiusTolerance; }
    void SetRadiiTolerance(double tolerance) { m_data.radiusTolerance = tolerance; }
    double GetAngleTolerance() const { return m_data.angleTolerance; }
    void SetAngleTolerance(double tolerance) { m_data.angleTolerance = tolerance; }

    std::vector<double> GetThicknessList() const;
    size_t GetNumBendTableSheets() const { return m_data.tables.size(); }
    ZUxBendTableSheet* GetBendTableSheet(size_t index); // null: there is none
    void AddSheet(const ZUxBendTableSheet& sheet) { m_data.tables.push_back(sheet); }
    void DeleteSheet(size_t index);

    // --- Custom equations
    int GetCustomEquationType() const { return m_data.equationType; } // ZUxSheetMetalUnfoldStyle::CustomEquationType
    void SetCustomEquationType(int type) { m_data.equationType = type; }
    bool GetCustomEquationAngleRef() const { return m_data.isBendingAngle; }
    void SetCustomEquationAngleRef(bool isBendingAngle) { m_data.isBendingAngle = isBendingAngle; }
    std::vector<ZUxCustomBoundedEquation>& GetCustomEquationList() { return m_data.equations; }
    void InsertCustomRow(size_t index, const ZUxCustomBoundedEquation& equation); // behind the last: at the end
    void DeleteCustomRow(size_t index);
    // By the variable, and then by the lower bound: none is the lowest.
    void SortCustomEquationWithBound(const ZOxSceneDoc* document);

private:
    TQuRef<ZUxSheetMetalUnfoldStyle> m_style;
    ZUxSheetMetalUnfoldData m_data;
};
