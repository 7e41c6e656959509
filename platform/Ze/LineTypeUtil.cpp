#include "Ze/LineTypeUtil.h"

#include "JAx/Message.h"
#include "JAx/String.h"
#include "KU/DocumentStyles.h"
#include "KU/StyleFile.h"
#include "MFC/String.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/Resources.h"

using Record = QOxPkIOxUtilities::LinetypeTableRecordInfo;

namespace {

const std::vector<KUxLineType>& GetStandardLineTypes()
{
    static const std::vector<KUxLineType> types = [] {
        const std::vector<double> patterns[] = {
            {}, {0.6, -0.15}, {0, -0.15}, {1.2, -0.15, 0, -0.15}, {1.2, -0.15, 0, -0.15, 0, -0.15}};
        std::vector<KUxLineType> made;
        for (uint32_t i = 0; i < std::size(patterns); ++i)
            made.emplace_back(ENativeStylePattern + i, patterns[i], JAxUtil::LoadJAxMessage(IDS_ZE_CONTINUOUS + i),
                              JAxUtil::LoadJAxMessage(IDS_ZE_CONTINUOUS_TEXT + i));
        return made;
    }();
    return types;
}

const std::map<uint32_t, KUxLineType>& GetOwnLineTypes(const ZOxSceneDoc* document)
{
    static const std::map<uint32_t, KUxLineType> none;
    const auto styles = document ? KUxDocumentStyles::Of(document->GetTQuDb()) : TQuRef<KUxDocumentStyles>();
    return styles ? styles->GetLineTypes() : none;
}

} // namespace

std::vector<KUxLineType> ZExLineTypeUtil::GetLineTypes(const ZOxSceneDoc* document, int list)
{
    std::vector<KUxLineType> types = GetStandardLineTypes();
    if (list != Standard)
        for (const auto& [id, type] : GetOwnLineTypes(document))
            types.push_back(type);
    return types;
}

bool ZExLineTypeUtil::GetLineType(uint32_t id, KUxLineType& lineType, const ZOxSceneDoc* document)
{
    const std::vector<KUxLineType> types = GetLineTypes(document);
    const auto found = std::ranges::find(types, id, &KUxLineType::Id);
    if (found == types.end())
        return false;
    lineType = *found;
    return true;
}

bool ZExLineTypeUtil::GetLineType(std::wstring_view name, KUxLineType& lineType, const ZOxSceneDoc* document)
{
    for (const KUxLineType& each : GetLineTypes(document))
        if (CString(name).CompareNoCase(each.Name()) == 0) {
            lineType = each;
            return true;
        }
    return false;
}

bool ZExLineTypeUtil::UpdateLineType(const Record& record, ZOxSceneDoc* document)
{
    KUxLineType old;
    uint32_t id = KUxDocumentStyles::kFirstOwnLineType;
    if (GetLineType(record.name, old, document)) {
        if (!old.CanModify())
            return false;
        id = old.Id();
    } else if (const auto& own = GetOwnLineTypes(document); !own.empty()) {
        id = own.rbegin()->first + 1;
    }
    KUxDocumentStyles::Need(document->GetTQuDb())
        .SetLineType(KUxLineType(id, record.dashes, record.name, record.description));
    return true;
}

bool ZExLineTypeUtil::LoadLinetypesFromFile(const std::string& path, std::vector<Record>& records)
{
    KUxStyleFileReader reader(JAx::MakeWideString(path));
    Record* record = nullptr;
    while (reader.Next()) {
        const std::wstring& keyword = reader.GetKeyword();
        if (keyword == L"linetype" && !reader.GetText().empty())
            record = &records.emplace_back(Record{reader.GetText(), {}, {}});
        else if (keyword == L"description" && record)
            record->description = reader.GetText();
        else if (keyword == L"dashes" && record)
            record->dashes = reader.GetLengths();
        else
            reader.Fail();
    }
    return !reader.HasFailed();
}

double ZExLineTypeUtil::CalculateScaleForDrawLinetype(uint32_t id, const ZOxSceneDoc* document)
{
    constexpr double kShortest = 3, kWhole = 32; // pixels: of the shortest dash or gap, and of the pattern
    KUxLineType type;
    GetLineType(id, type, document);
    double shortest = 0, whole = 0;
    for (const double dash : type.LineTypePattern()) {
        const double length = std::abs(dash);
        whole += length;
        if (length > 0 && (shortest == 0 || length < shortest))
            shortest = length;
    }
    return whole > 0 ? std::min(kShortest / shortest, kWhole / whole) : 1;
}

// --- Colours ---------------------------------------------------------------------------------------------------------

const std::vector<JOxColor>& ZExLineTypeUtil::GetLineColors()
{
    static const std::vector<JOxColor> colors{{0, 0, 0, 1}, {1, 0, 0, 1},          {1, 1, 0, 1},
                                              {0, 1, 0, 1}, {0, 1, 1, 1},          {0, 0, 1, 1},
                                              {1, 0, 1, 1}, {0.5f, 0.5f, 0.5f, 1}, {1, 1, 1, 1}};
    return colors;
}

bool ZExLineTypeUtil::GetColorString(const JOxColor& color, std::wstring& name)
{
    const std::vector<JOxColor>& colors = GetLineColors();
    const auto found = std::ranges::find(colors, color);
    if (found == colors.end())
        return false;
    name = JAxUtil::LoadJAxMessage(IDS_ZE_BLACK + uint32_t(found - colors.begin()));
    return true;
}
