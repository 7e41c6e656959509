/*
 * Keeps a table as an attribute, its cells in one flat list row by row, and finds the template
 * argument that a column label refers to.
 */
#include "ky/Template/TemplateTable.h"

#include "ky/Component/Component.h"
#include "ky/Template/TemplateFeature.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxTemplateTableArgAttr, KYxAttribute)

KYxTemplateTableArgAttr::KYxTemplateTableArgAttr() = default;

KYxTemplateTableArgAttr::KYxTemplateTableArgAttr(const std::vector<std::wstring>& columns,
                                                 const std::vector<TQuRef<KYxReal>>& parameters,
                                                 const std::vector<std::wstring>& cells, int32_t defaultRow,
                                                 const KYxNamedReals& named)
{
    m_columns = columns;
    m_parameters = parameters;
    m_cells = cells;
    m_defaultRow = defaultRow;
    m_named = named;
}

// The label is compared with the feature's name, a colon and the argument's prompt as they are
// now, so a label made before a renaming no longer matches. The first match wins; an empty
// reference means there is none.
TQuRef<KYxTemplateArg> KYxTemplateTableUtil::FindTableArg(const KYxComponent& component, const std::wstring& label)
{
    for (const TQuRef<KYxFeature>& each : component.GetAllFeatures())
        if (const auto placed = TQuRefCast<KYxTemplateFeature>(each))
            if (const TQuRef<KYxTemplateArg>& arg = placed->GetTableArg();
                arg && label == placed->GetName() + L":" + arg->GetPrompt())
                return arg;
    return {};
}
