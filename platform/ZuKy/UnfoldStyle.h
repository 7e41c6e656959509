// Rules by which bent sheet metal becomes flat: with a factor, with tables, or with equations of the user's.
#pragma once

#include "JAx/Result.h"
#include "KU/StylesManager.h"
#include "ZuKy/BendTable.h"
#include "ZuKy/CustomEquation.h"

struct ZUxSheetMetalUnfoldData
{
    int method = 1; // ZUxSheetMetalUnfoldStyle::UnfoldRuleType
    std::wstring kFactor = L"0.44";
    std::wstring backupKFactor = L"0.44"; // where no table and no equation holds
    std::wstring splineFactor = L"0.5";

    std::wstring tableUnit = L"mm"; // of the lengths in the tables, and of their tolerances
    bool isOuterAngle = false;      // what the angles of the tables mean
    double thicknessTolerance = 0.001, radiusTolerance = 0.001, angleTolerance = 0.001;
    std::vector<ZUxBendTableSheet> tables; // one for each thickness

    int equationType = 1;       // ZUxSheetMetalUnfoldStyle::CustomEquationType
    bool isBendingAngle = true; // β: the angle by which the sheet was bent, or the one that is left open
    std::vector<ZUxCustomBoundedEquation> equations;

    bool operator==(const ZUxSheetMetalUnfoldData&) const = default;
    template <class Fields> friend void KUxStyleFields(Fields& fields, ZUxSheetMetalUnfoldData& data)
    {
        fields(L"Method", data.method);
        fields(L"KFactor", data.kFactor);
        fields(L"BackupKFactor", data.backupKFactor);
        fields(L"SplineFactor", data.splineFactor);
        fields(L"TableUnit", data.tableUnit);
        fields(L"OuterAngle", data.isOuterAngle);
        fields(L"ThicknessTolerance", data.thicknessTolerance);
        fields(L"RadiusTolerance", data.radiusTolerance);
        fields(L"AngleTolerance", data.angleTolerance);
        fields(L"BendTables", data.tables);
        fields(L"EquationType", data.equationType);
        fields(L"BendingAngle", data.isBendingAngle);
        fields(L"Equations", data.equations);
    }
};

class ZUxSheetMetalUnfoldStyle : public KUxStyleOf<ZUxSheetMetalUnfoldData>
{
    TQU_META(ZUxSheetMetalUnfoldStyle)

public:
    enum UnfoldRuleType : int
    {
        Linear = 1,
        BendTable = 2,
        CustomEquation = 4,
    };
    enum CustomEquationType : int // what the equations give
    {
        BendCompensation = 1, // ν, which is added to the lengths of both sides
        BendDeduction = 2,    // δ, which is taken off them
        BendAllowance = 3,    // α, the length of the arc
        KFactor = 4,          // κ, the place of the fibre that keeps its length
    };

    static constexpr char c_CollectionName[] = "SheetMetalUnfoldStyles";

    ZUxSheetMetalUnfoldStyle();
    ~ZUxSheetMetalUnfoldStyle() override;

    static const char* GetInternalStylesCollectionNameStatic() { return c_CollectionName; }
    const char* GetCollectionName() const override { return c_CollectionName; }

    const std::wstring& GetInputUnit() const { return GetData().tableUnit; }

    // A bend-table file from which the next new style is made; no part of what the style is.
    const std::wstring& GetTempFilename() const { return m_tempFilename; }
    void SetTempFilename(std::wstring path) { m_tempFilename = std::move(path); }

    // --- Bend-table files. What they don't tell stays as it is in the data.
    JAxResult WriteBendTableFile(const std::wstring& path, const std::wstring& unit) const;
    static JAxResult ReadBendTableFile(const std::wstring& path, ZUxSheetMetalUnfoldData& data);

private:
    std::wstring m_tempFilename;
};
