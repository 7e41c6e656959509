/*
 * Checks two rules of the Parameters dialog without opening it: which cells of a row can be
 * edited, and whether a parameter is needed by another position of an assembly. Parameters are
 * made directly in the fragment of an assembly and given the attributes, or the configuration
 * table, that the rules look at.
 */
#include "Command/Parameters/EquationParamDlg.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Component/ConfigurationTable.h"

namespace {

struct ParamRulesTest : testing::Test
{
    TQuRef<KYxReal> Dimension()
    {
        TQuRef<KYxReal> real;
        EXPECT_TRUE(fragment.NewDimension(L"4 cm", KYxUnitSimple::Metre, real).IsOk());
        return real;
    }
    TQuRef<KYxReal> UserParameter(const std::wstring& name)
    {
        TQuRef<KYxReal> real;
        EXPECT_TRUE(fragment.NewUserParameter(name, L"4 cm", KYxUnitSimple::Metre, real).IsOk());
        return real;
    }
    // Returns the parameter it was given, so that a marked parameter can be written in one
    // expression.
    template <class Attribute, class... Arguments>
    static TQuRef<KYxScalar> With(const TQuRef<KYxScalar>& parameter, Arguments... arguments)
    {
        KYxNewAttribute<Attribute>(*parameter, *parameter->GetSegment(), arguments...);
        return parameter;
    }

    TQuDatabase database;
    TQuRef<KYxAssembly> assembly = KYxAssembly::Create(database);
    KYxFragment& fragment = *assembly->GetFragment();
};

// Lists the numbers of the columns that are not read-only, as in "8 9". An empty result means that
// the whole row is locked.
std::string EditableColumns(const KYxScalar& parameter)
{
    std::string columns;
    for (int column = 0; column < PARAM_COLUMN_COUNT; ++column)
        if (!ParamCellTraits(parameter).IsReadOnly(column))
            columns += (columns.empty() ? "" : " ") + std::to_string(column);
    return columns;
}

} // namespace

TEST_F(ParamRulesTest, WhatBelongsToSomethingIsChangedThere)
{
    using Finish = JUxFinishParameterAttribute;
    const TQuRef<KYxReal> linked = UserParameter(L"linked");
    linked->SetLinked(true);
    EXPECT_EQ(EditableColumns(*Dimension()), "0 3 6 8 9 10");
    // Compared with a dimension, a user parameter opens column 2 and closes column 6.
    EXPECT_EQ(EditableColumns(*UserParameter(L"A")), "0 2 3 8 9 10");
    EXPECT_EQ(EditableColumns(*linked), "8 9");
    EXPECT_EQ(EditableColumns(*With<KYxNoDeleteAttribute>(Dimension())), "");
    // The flag decides about column 3 alone; column 0 is closed either way.
    EXPECT_EQ(EditableColumns(*With<KYxTableDrivenAttribute>(Dimension(), true)), "3 6 8 9 10");
    EXPECT_EQ(EditableColumns(*With<KYxTableDrivenAttribute>(Dimension(), false)), "6 8 9 10");
    EXPECT_EQ(EditableColumns(*With<KYxBoundingVolumeAttribute>(Dimension())), "8 9 10");
    const auto style = TQuNew<ZUxSheetMetalRuleStyle>(*fragment.GetSegment());
    EXPECT_EQ(EditableColumns(*With<ZUxPrivateParameterStyleAttr>(Dimension(), style)), "");
    EXPECT_EQ(EditableColumns(*With<Finish>(Dimension(), Finish::Appearance)), "9 10");
    EXPECT_EQ(EditableColumns(*With<Finish>(Dimension(), Finish::Description)), "3 9 10");
    EXPECT_EQ(EditableColumns(*With<Finish>(Dimension(), Finish::Thickness)), "3 6 9 10");
}

TEST_F(ParamRulesTest, OtherPositionsOfAnAssemblyNeedTheParametersThatTheyName)
{
    const auto isUsed = [](const TQuRef<KYxScalar>& parameter) {
        return EquationParamDlg::IsParamUsedInInactiveRepresentation(*parameter);
    };
    const TQuRef<KYxReal> a = UserParameter(L"A"), a1 = UserParameter(L"A1"), angle = UserParameter(L"Angle");
    EXPECT_FALSE(isUsed(a));
    // Until this table is attached to the assembly, nothing uses the parameters.
    const auto table = TQuNew<WoRxConfigurationTable>(*assembly->GetSegment(), 2);
    TQu::AddAttribute(*assembly, *table);
    using Cell = WoRxConfigurationTable::Cell;
    table->AddRow({{Cell::Label, L"Angle"}, {Cell::Label, L"Open"}});
    table->AddRow({{Cell::Label, L"Position1"}, {Cell::Value, L"2*A-1 mm"}});
    EXPECT_TRUE(isUsed(a));
    // Names are compared whole: 2*A-1 mm contains A and then a 1, but not A1.
    EXPECT_FALSE(isUsed(a1));
    EXPECT_FALSE(isUsed(angle)); // only the title of a column
}
