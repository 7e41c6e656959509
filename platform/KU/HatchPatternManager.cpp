/*
 * Puts together two sources of hatch patterns: a fixed table built into the program, and the map
 * that a document's KUxDocumentStyles keeps by id. An entry of the document hides the standard one
 * with the same id, both in lists and in searches. Reading never asks for document styles to be
 * there; changes go through KUxDocumentStyles::Need. Files are a separate path: parsing yields
 * patterns without a usable id, and UpdatePattern gives them one when they enter a document.
 */
#include "KU/HatchPatternManager.h"

#include "JAx/Message.h"
#include "JAx/String.h"
#include "KU/DocumentStyles.h"
#include "KU/Resources.h"
#include "KU/StyleFile.h"
#include "MFC/String.h"
#include "Windows/System/Path.h"
#include "Windows/System/WholeFile.h"

#include <cwctype>
#include <sstream>

namespace {

// Built once, at the first call. A pattern's id is its position here, and GetPatterns relies on
// that when it indexes by id, so new ones belong at the end.
const std::vector<KUxHatchPattern>& GetStandardPatterns()
{
    static const std::vector<KUxHatchPattern> patterns = [] {
        // Each line is angle, spacing, dashes, origin, offset. Id 0 has no lines because it is the
        // solid fill. The last pattern is a brick wall: courses 0.5 high, and two sets of upright
        // joints shifted by 0.5 both ways, so that joints alternate from course to course.
        const std::vector<KUxHatchPatternLine> lines[] = {
            {},
            {{45, 0.3}},
            {{45, 0.3}, {135, 0.3}},
            {{45, 0.3, {0.6, -0.2}, {}, 0.4}},
            {{0, 0.5}, {90, 1, {0.5, -0.5}}, {90, 1, {0.5, -0.5}, {0.5, 0.5}}},
        };
        std::vector<KUxHatchPattern> made;
        // Messages advance by two for each pattern: id 3 takes MSG_KU_SOLID + 6 for its name and
        // MSG_KU_SOLID_TEXT + 6 for its description.
        for (uint32_t id = 0; id < std::size(lines); ++id)
            made.emplace_back(id, JAxUtil::LoadJAxMessage(MSG_KU_SOLID + 2 * id),
                              JAxUtil::LoadJAxMessage(MSG_KU_SOLID_TEXT + 2 * id), lines[id]);
        return made;
    }();
    return patterns;
}

// Copies the first match, trying the document's patterns in order of id and then the standard
// ones. Without a match the caller's pattern isn't touched.
template <class Condition> bool Find(const TQuDatabase& database, KUxHatchPattern& pattern, const Condition& isWanted)
{
    const auto take = [&](const KUxHatchPattern& each) {
        const bool isFound = isWanted(each);
        if (isFound)
            pattern = each;
        return isFound;
    };
    // Gives the reference below something to bind to when the document keeps no styles.
    static const std::map<uint32_t, KUxHatchPattern> none;
    const TQuRef<KUxDocumentStyles> styles = KUxDocumentStyles::Of(database);
    const std::map<uint32_t, KUxHatchPattern>& own = styles ? styles->GetHatchPatterns() : none;
    // A standard pattern that the document redefines is skipped even if its own entry didn't
    // match, so the hidden definition can't turn up.
    return std::ranges::any_of(own, [&](const auto& entry) { return take(entry.second); }) ||
           std::ranges::any_of(GetStandardPatterns(),
                               [&](const KUxHatchPattern& each) { return !own.contains(each.Id()) && take(each); });
}

constexpr std::wstring_view kLineWords[] = {L"angle", L"spacing", L"origin", L"offset", L"dashes"};

// The file format goes line by line, so a line break within a name would begin a new entry when it
// is read back.
std::wstring OnOneLine(std::wstring text)
{
    std::ranges::replace_if(text, [](wchar_t c) { return std::iswcntrl(c); }, L' ');
    return text;
}

} // namespace

std::vector<KUxHatchPattern> KUxHatchPatternManager::GetPatterns() const
{
    std::vector<KUxHatchPattern> patterns = GetStandardPatterns();
    if (const TQuRef<KUxDocumentStyles> styles = KUxDocumentStyles::Of(m_database))
        for (const auto& [id, pattern] : styles->GetHatchPatterns()) {
            // Standard ids are 0 to 4 and equal their positions, so a redefined one is replaced in
            // place. The map runs in ascending order, which keeps the result sorted and puts the
            // highest id last; UpdatePattern needs that.
            if (id < patterns.size())
                patterns[id] = pattern;
            else
                patterns.push_back(pattern);
        }
    return patterns;
}

bool KUxHatchPatternManager::GetUnmodifiedPattern(uint32_t id, KUxHatchPattern& pattern) const
{
    return Find(m_database, pattern, [&](const KUxHatchPattern& each) { return each.Id() == id; });
}

bool KUxHatchPatternManager::GetUnmodifiedPattern(std::wstring_view name, KUxHatchPattern& pattern) const
{
    const CString wanted(name);
    return Find(m_database, pattern,
                [&](const KUxHatchPattern& each) { return wanted.CompareNoCase(each.Name()) == 0; });
}

std::vector<uint32_t> KUxHatchPatternManager::GetOfferedHatches() const
{
    const TQuRef<KUxDocumentStyles> styles = KUxDocumentStyles::Of(m_database);
    // A list that was set counts even if it is empty; only without one are the standard patterns
    // offered.
    if (styles && styles->GetOfferedHatches())
        return *styles->GetOfferedHatches();
    std::vector<uint32_t> ids;
    for (const KUxHatchPattern& pattern : GetStandardPatterns())
        ids.push_back(pattern.Id());
    return ids;
}

void KUxHatchPatternManager::GetOfferedPatterns(std::vector<KUxHatchPattern>& patterns) const
{
    patterns.clear();
    // Keeps the order of the offered list, and passes over ids for which there is no pattern.
    for (const uint32_t id : GetOfferedHatches())
        if (KUxHatchPattern pattern; GetUnmodifiedPattern(id, pattern))
            patterns.push_back(std::move(pattern));
}

bool KUxHatchPatternManager::GetHatchIsOffered(uint32_t id) const
{
    return std::ranges::count(GetOfferedHatches(), id) != 0;
}

void KUxHatchPatternManager::SetOfferedHatches(const std::vector<uint32_t>& ids)
{
    // Duplicates go too, and the first occurrence sets the order: 3, 3, 0 becomes 3, 0.
    std::vector<uint32_t> known;
    for (const uint32_t id : ids)
        if (KUxHatchPattern pattern; !std::ranges::count(known, id) && GetUnmodifiedPattern(id, pattern))
            known.push_back(id);
    if (known != GetOfferedHatches()) // the standard ones count without being kept
        KUxDocumentStyles::Need(m_database).SetOfferedHatches(std::move(known));
}

void KUxHatchPatternManager::UpdatePattern(const KUxHatchPattern& pattern)
{
    KUxHatchPattern old;
    // The name alone decides what is redefined; the id that the caller's pattern carries is
    // ignored.
    const bool isKnown = GetUnmodifiedPattern(pattern.Name(), old);
    if (isKnown && IsSolidPattern(old.Id()))
        return;
    // One more than the highest id in use, but not below the range for the document's own
    // patterns. The list has at least the standard patterns, so back() is valid.
    const uint32_t id =
        isKnown ? old.Id() : std::max(GetPatterns().back().Id() + 1, KUxDocumentStyles::kFirstOwnPattern);
    KUxDocumentStyles::Need(m_database)
        .SetHatchPattern({id, pattern.Name(), pattern.Description(), pattern.PatternLines()});
}

// --- Files -----------------------------------------------------------------------------------------------------------

bool KUxHatchPatternManager::ParsePatternFile(const std::wstring& path, std::vector<KUxHatchPattern>& patterns)
{
    // A pattern is collected over several lines and is complete only when the next one starts or
    // the file ends. Failing doesn't stop the loop, so the good entries after a bad line are still
    // added.
    KUxStyleFileReader reader(path);
    std::wstring name, description;
    std::vector<KUxHatchPatternLine> lines;
    // Emptying the three variables lets the next pattern start without lines or a description from
    // this one. Before the first pattern there is no name, and nothing is added.
    const auto finish = [&] {
        if (!name.empty())
            patterns.emplace_back(~0u, std::exchange(name, {}), std::exchange(description, {}),
                                  std::exchange(lines, {}));
    };
    while (reader.Next()) {
        const std::wstring& keyword = reader.GetKeyword();
        if (keyword == L"pattern" && !reader.GetText().empty()) {
            finish();
            name = reader.GetText();
        } else if (keyword == L"description" && !name.empty()) {
            description = reader.GetText();
        } else if (keyword == L"line" && !name.empty()) {
            auto values = reader.GetValues();
            // An unknown word marks the file as failed, but the line is still taken with the words
            // that are known.
            for (const auto& [word, numbers] : values)
                if (!std::ranges::count(kLineWords, word))
                    reader.Fail();
            // Factor from the file's unit to centimetres. It applies to all lengths, not to the
            // angle: with a factor of 2.54, a spacing of 0.5 becomes 1.27.
            const double unit = reader.GetUnit();
            // Also covers a word with too few numbers: an origin with only x gets 0 for y.
            const auto number = [&](const wchar_t* word, size_t index, double missing) {
                const std::vector<double>& all = values[word];
                return index < all.size() ? all[index] : missing;
            };
            std::vector<double> dashes = values[L"dashes"];
            for (double& dash : dashes)
                dash *= unit;
            lines.emplace_back(number(L"angle", 0, 0), number(L"spacing", 0, 0) * unit, std::move(dashes),
                               PkGePoint2d{number(L"origin", 0, 0) * unit, number(L"origin", 1, 0) * unit},
                               number(L"offset", 0, 0) * unit);
        } else {
            reader.Fail();
        }
    }
    finish();
    return !reader.HasFailed();
}

bool KUxHatchPatternManager::ExportHatchPatterns(const std::vector<uint32_t>& ids, const std::wstring& path) const
{
    std::ostringstream file;
    // The default of six digits would turn 0.123456789 into 0.123457.
    file.precision(15);
    file << "# Hatch patterns. Lengths are centimetres; a negative one is a gap.\n";
    for (const uint32_t id : ids) {
        KUxHatchPattern pattern;
        if (!GetUnmodifiedPattern(id, pattern))
            continue;
        file << "\npattern " << JAx::MakeNarrowString(OnOneLine(pattern.Name())) << "\n";
        if (!pattern.Description().empty())
            file << "description " << JAx::MakeNarrowString(OnOneLine(pattern.Description())) << "\n";
        for (const KUxHatchPatternLine& line : pattern.PatternLines()) {
            file << "line angle " << line.Angle() << " spacing " << line.Spacing();
            // Origin, offset and dashes are left out when they have their defaults, as the parser
            // fills in the same. Standard pattern 3 becomes "line angle 45 spacing 0.3 offset 0.4
            // dashes 0.6 -0.2".
            if (line.Origin() != PkGePoint2d())
                file << " origin " << line.Origin().x << " " << line.Origin().y;
            if (line.DashOffset() != 0)
                file << " offset " << line.DashOffset();
            if (!line.DashPattern().empty())
                file << " dashes";
            for (const double dash : line.DashPattern())
                file << " " << dash;
            file << "\n";
        }
    }
    // The text is complete before the file is touched. The result of writing is true on an error,
    // hence the negation.
    return !WriteWholeFile(ToPath(path), file.view());
}
