/*
 * Offers the line types, colours and weights from which a user can choose, joining a fixed set
 * with what the document adds. Added line types and colours go into the document's styles, whereas
 * added weights are kept only in the transient segment of its database. Searches for line types go
 * through the fixed ones first. Loading a file changes no document: it yields records, and
 * UpdateLineType takes one such record at a time.
 */
#include "Ze/LineTypeUtil.h"

#include "JAx/Message.h"
#include "JAx/String.h"
#include "KU/DocumentStyles.h"
#include "KU/LineProperties.h"
#include "KU/StyleFile.h"
#include "MFC/String.h"
#include "WyKernel/UnitUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/Resources.h"
#include "tqu/Interface.h"

#include <algorithm>
#include <cmath>
#include <set>

using Record = QOxPkIOxUtilities::LinetypeTableRecordInfo;

namespace {

const std::vector<KUxLineType>& GetStandardLineTypes()
{
    // Made at the first call, so the names and descriptions stay as they were loaded then.
    static const std::vector<KUxLineType> types = [] {
        // A dash is positive, a gap negative and a dot 0; the continuous line has no pattern. The
        // place in this list also gives the id and both messages, so a new pattern belongs at the
        // end, with its messages in the same order.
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
    // Lets the function return a reference even without a document or styles.
    static const std::map<uint32_t, KUxLineType> none;
    const auto styles = document ? KUxDocumentStyles::Of(document->GetTQuDb()) : TQuRef<KUxDocumentStyles>();
    return styles ? styles->GetLineTypes() : none;
}

template <class Condition> bool Find(const ZOxSceneDoc* document, KUxLineType& lineType, const Condition& isWanted)
{
    const auto take = [&](const KUxLineType& each) {
        const bool isFound = isWanted(each);
        if (isFound)
            lineType = each;
        return isFound;
    };
    // The search ends at the first match, so a standard line type hides one of the document's own
    // with the same name. Without a match nothing is assigned, and the caller's line type stays as
    // it was.
    return std::ranges::any_of(GetStandardLineTypes(), take) ||
           std::ranges::any_of(GetOwnLineTypes(document), [&](const auto& entry) { return take(entry.second); });
}

} // namespace

std::vector<KUxLineType> ZExLineTypeUtil::GetLineTypes(const ZOxSceneDoc* document, int list)
{
    std::vector<KUxLineType> types = GetStandardLineTypes();
    // Any value other than Standard gives the full list.
    if (list != Standard)
        for (const auto& [id, type] : GetOwnLineTypes(document))
            types.push_back(type);
    return types;
}

bool ZExLineTypeUtil::GetLineType(uint32_t id, KUxLineType& lineType, const ZOxSceneDoc* document)
{
    return Find(document, lineType, [&](const KUxLineType& each) { return each.Id() == id; });
}

bool ZExLineTypeUtil::GetLineType(std::wstring_view name, KUxLineType& lineType, const ZOxSceneDoc* document)
{
    const CString wanted(name);
    return Find(document, lineType, [&](const KUxLineType& each) { return wanted.CompareNoCase(each.Name()) == 0; });
}

// The document must not be null here, although the search would accept that.
bool ZExLineTypeUtil::UpdateLineType(const Record& record, ZOxSceneDoc* document)
{
    KUxLineType old;
    uint32_t id = KUxDocumentStyles::kFirstOwnLineType;
    if (GetLineType(record.name, old, document)) {
        if (!old.CanModify())
            return false;
        // Keeping the id means that whatever refers to the line type by its id gets the new
        // pattern.
        id = old.Id();
    } else if (const auto& own = GetOwnLineTypes(document); !own.empty()) {
        // The map is sorted by id, so its last entry has the largest one. With own ids from
        // kFirstOwnLineType to kFirstOwnLineType + 2, the new one is kFirstOwnLineType + 3; gaps
        // between them aren't filled.
        id = own.rbegin()->first + 1;
    }
    KUxDocumentStyles::Need(document->GetTQuDb())
        .SetLineType(KUxLineType(id, record.dashes, record.name, record.description));
    return true;
}

bool ZExLineTypeUtil::LoadLinetypesFromFile(const std::string& path, std::vector<Record>& records)
{
    KUxStyleFileReader reader(JAx::MakeWideString(path));
    // Points to the last record of the vector. Growing the vector may move its records, but the
    // pointer is replaced in the same step. While it is null, a description or dashes have nothing
    // to belong to and make the reader fail.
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
    // Earlier records stay: if B follows A and has a bad line, B is removed, A is kept and the
    // result is false. Without a record from this call nothing is removed, so what the caller
    // already had in the vector is left alone.
    if (reader.HasFailed() && record)
        records.pop_back(); // in which the line stands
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
        // Dots have no length and must not count as the shortest, as the scale is divided by it.
        if (length > 0 && (shortest == 0 || length < shortest))
            shortest = length;
    }
    // The smaller scale wins, so the whole pattern takes at most 32 pixels. For {0.6, -0.15} it is
    // min(3 / 0.15, 32 / 0.75) = 20. With a dash and two dots the whole is 1.65, and 32 / 1.65
    // gives about 19.4. If the whole is above 0, so is the shortest.
    return whole > 0 ? std::min(kShortest / shortest, kWhole / whole) : 1;
}

// --- Colours ---------------------------------------------------------------------------------------------------------

static const std::vector<JOxColor>& GetStandardColors()
{
    // GetColorString derives the message of a name from the place in this list, so the order must
    // be that of the messages from IDS_ZE_BLACK on.
    static const std::vector<JOxColor> colors{{0, 0, 0, 1}, {1, 0, 0, 1},          {1, 1, 0, 1},
                                              {0, 1, 0, 1}, {0, 1, 1, 1},          {0, 0, 1, 1},
                                              {1, 0, 1, 1}, {0.5f, 0.5f, 0.5f, 1}, {1, 1, 1, 1}};
    return colors;
}

std::vector<JOxColor> ZExLineTypeUtil::GetLineColors(const ZOxSceneDoc* document)
{
    std::vector<JOxColor> colors = GetStandardColors();
    if (const auto styles = document ? KUxDocumentStyles::Of(document->GetTQuDb()) : TQuRef<KUxDocumentStyles>())
        for (const uint32_t color : styles->GetLineColors())
            colors.push_back(ZExFromRGB(color));
    return colors;
}

bool ZExLineTypeUtil::IsLineColor(uint32_t color, const ZOxSceneDoc* document)
{
    return std::ranges::any_of(GetLineColors(document), [&](const JOxColor& each) { return ZExToRGB(each) == color; });
}

void ZExLineTypeUtil::AddLineColor(uint32_t color, ZOxSceneDoc* document)
{
    // A colour that is already offered, be it a standard one or the document's own, isn't stored
    // again.
    if (!IsLineColor(color, document))
        KUxDocumentStyles::Need(document->GetTQuDb()).AddLineColor(color);
}

bool ZExLineTypeUtil::GetColorString(const JOxColor& color, std::wstring& name)
{
    const std::vector<JOxColor>& colors = GetStandardColors();
    const auto found = std::ranges::find(colors, color);
    // The name is left untouched for colours outside the standard list, also for those that the
    // document has added.
    if (found == colors.end())
        return false;
    name = JAxUtil::LoadJAxMessage(IDS_ZE_BLACK + uint32_t(found - colors.begin()));
    return true;
}

// --- Weights ---------------------------------------------------------------------------------------------------------

namespace {
constexpr JAxGUID kAddedWeights = JAxGUID::FromName("AddedLineWeights");

// They are a convenience of the lists, no part of the model.
class AddedWeights : public TQuIDed, public TQuInterface
{
    TQU_META(AddedWeights)

public:
    // Registers the object under kAddedWeights with the database of its segment, so it must be
    // created in a segment of the document's database. Find gets it from there later.
    AddedWeights() : TQuInterface(*GetSegment()->GetDatabase(), kAddedWeights) {}

    std::set<double> weights;
};

TQU_TRANSIENT_META_IMPL(AddedWeights, TQuIDed)
} // namespace

std::vector<std::wstring> ZExLineTypeUtil::GetUILineWeightStrs(const ZOxSceneDoc* document)
{
    // Without a document there is no unit in which to write the weights.
    if (!document)
        return {};
    // In centimetres: 0.013 is 0.13 mm. The set sorts the added weights in among these and drops
    // equal ones.
    std::set<double> weights{0.013, 0.018, 0.025, 0.035, 0.05, 0.07, 0.1, 0.14, 0.2};
    if (const auto* added = document->GetTQuDb().Interfaces().Find<AddedWeights>(kAddedWeights))
        weights.insert(added->weights.begin(), added->weights.end());

    KYxUnitContext context(KYxUnitManager::Of(document->GetTQuDb()));
    if (!context.DisplaySettings())
        context.SetDisplaySettings({});
    // Whoever chooses one gets what it says: long units need more decimals than inches.
    constexpr int kDecimals = 4;
    constexpr double kInch = 2.54;
    const KYxUnitSimple unit = context.System().Length();
    // The extra decimals come from the size of the unit in inches. A metre is about 39.4 inches
    // with a logarithm of about 1.6, which gives 2 more, so 0.013 cm appears as 0.00013 and not as
    // 0.0001. Millimetres, centimetres and inches get none.
    const int more = std::max(0, int(std::ceil(std::log10(unit.InternalFactor() / kInch))));
    std::vector<std::wstring> texts;
    for (const double weight : weights)
        texts.push_back(KYxUnitUtil::ConvertAndDisplayDouble(context, nullptr, unit, weight, kDecimals + more));
    return texts;
}

void ZExLineTypeUtil::AddUILineWeight(double weight, ZOxSceneDoc* document)
{
    auto* added = document->GetTQuDb().Interfaces().Find<AddedWeights>(kAddedWeights);
    // Only the first added weight creates the object; later ones join its set, where a repeated
    // weight changes nothing.
    if (!added)
        added = TQuNew<AddedWeights>(document->GetTQuDb().TransientSegment()).get();
    added->weights.insert(weight);
}
