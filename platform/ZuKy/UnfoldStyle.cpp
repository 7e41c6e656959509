/*
 * Writes the bend tables of a sheet-metal rule to a text file and reads them back, one keyword to
 * a line. Reading relies on the order of the lines: a table line opens a new table at the end of a
 * list, and a bend line adds a row to the last one. It all goes into a copy of the caller's data,
 * which replaces the original only when the whole file was good.
 */
#include "ZuKy/UnfoldStyle.h"

#include "JAx/String.h"
#include "KU/StyleFile.h"
#include "Windows/System/Path.h"
#include "Windows/System/WholeFile.h"
#include "WyKernel/Unit.h"
#include "ZuKy/Resources.h"
#include "tqu/ValueImpl.h"

#include <algorithm>
#include <fmt/format.h>

TQU_META_IMPL(ZUxSheetMetalUnfoldStyle, ZOxStyle)

static const KUxStyleClassFor<ZUxSheetMetalUnfoldStyle> s_sheetMetalUnfoldRules(MSG_ZU_UNFOLD_RULES);

ZUxSheetMetalUnfoldStyle::ZUxSheetMetalUnfoldStyle() = default;

ZUxSheetMetalUnfoldStyle::~ZUxSheetMetalUnfoldStyle() = default;

// --- Bend-table files ------------------------------------------------------------------------------------------------
//
//     unit mm
//     angles outer
//     tolerance thickness 0.001 radius 0.001 angle 0.001
//     table thickness 1 radii 1 2
//     bend angle 90 corrections 1.5 1.7
//     bend angle 120 corrections 1.2 1.4

namespace {

// Each number brings its own space in front, so the result goes straight after a word: 1 and 2
// give " 1 2", and an empty list gives nothing.
std::string Numbers(const std::vector<double>& numbers)
{
    std::string text;
    for (const double number : numbers)
        text += fmt::format(" {}", number);
    return text;
}

using Words = std::map<std::wstring, std::vector<double>>;

// People read ten decimals: a smaller tolerance would look like none, which isn't allowed.
constexpr double leastTolerance = 1e-10;

// A word with no number or with several is refused like a missing one, and number then keeps its
// old value.
bool TakeNumber(const Words& words, const wchar_t* word, double& number)
{
    const auto found = words.find(word);
    if (found == words.end() || found->second.size() != 1)
        return false;
    number = found->second[0];
    return true;
}

bool TakeTable(const Words& words, std::vector<ZUxBendTableSheet>& tables)
{
    double thickness = 0;
    const auto radii = words.find(L"radii");
    // Tested before a table is added, so a refused line leaves no half-made table behind.
    if (!TakeNumber(words, L"thickness", thickness) || thickness <= 0)
        return false;
    ZUxBendTableSheet& table = tables.emplace_back();
    table.SetThickness(thickness);
    if (radii != words.end())
        table.SetRadii(radii->second);
    return true;
}

bool TakeBend(const Words& words, std::vector<ZUxBendTableSheet>& tables)
{
    double angle = 0;
    const auto found = words.find(L"corrections");
    const std::vector<double> corrections = found == words.end() ? std::vector<double>() : found->second;
    // Corrections must match the radii of the last table one to one: after "radii 1 2",
    // "corrections 1.5 1.7" fits and a single number doesn't. The test for an empty list comes
    // first because back() needs an element.
    if (tables.empty() || !TakeNumber(words, L"angle", angle) || corrections.size() != tables.back().GetRadii().size())
        return false;
    ZUxBendTableSheet& table = tables.back();
    table.AddAngle(angle);
    // The new angle is taken to be the last row. The first bend of a table so fills cells (0, 0),
    // (0, 1) and on, one for each radius.
    for (size_t radius = 0; radius < corrections.size(); ++radius)
        table.SetCell(table.GetAngles().size() - 1, radius, corrections[radius]);
    return true;
}

} // namespace

JAxResult ZUxSheetMetalUnfoldStyle::WriteBendTableFile(const std::wstring& path, const std::wstring& unit) const
{
    const ZUxSheetMetalUnfoldData& data = GetData();
    // The unit is only written down as a label. Lengths go out as they are stored, so it has to be
    // the unit they are in.
    std::string text = "unit " + ToUtf8(unit) + "\nangles " + (data.isOuterAngle ? "outer" : "inner") + '\n';
    text += fmt::format("tolerance thickness {} radius {} angle {}\n", data.thicknessTolerance, data.radiusTolerance,
                        data.angleTolerance);
    for (const ZUxBendTableSheet& table : data.tables) {
        text += fmt::format("table thickness {} radii{}\n", table.GetThickness(), Numbers(table.GetRadii()));
        for (size_t angle = 0; angle < table.GetAngles().size(); ++angle) {
            std::vector<double> corrections;
            for (size_t radius = 0; radius < table.GetRadii().size(); ++radius)
                corrections.push_back(table.GetCell(angle, radius));
            text += fmt::format("bend angle {} corrections{}\n", table.GetAngles()[angle], Numbers(corrections));
        }
    }
    return WriteWholeFile(ToPath(path), text) ? JAxResult(MSG_ZU_CANNOT_WRITE_BEND_TABLE, {path}) : JAxResult();
}

JAxResult ZUxSheetMetalUnfoldStyle::ReadBendTableFile(const std::wstring& path, ZUxSheetMetalUnfoldData& data)
{
    ZUxSheetMetalUnfoldData read = data;
    // Reading a file also switches the rule to tables, and its tables replace the old ones.
    read.method = BendTable;
    read.tables.clear();
    KUxStyleFileReader reader(path);
    while (reader.Next()) {
        const std::wstring& keyword = reader.GetKeyword();
        bool isKnown = false;
        if (keyword == L"angles") {
            read.isOuterAngle = reader.GetText() == L"outer";
            isKnown = read.isOuterAngle || reader.GetText() == L"inner";
        } else if (keyword == L"tolerance") {
            const Words words = reader.GetValues();
            isKnown = TakeNumber(words, L"thickness", read.thicknessTolerance) &&
                      TakeNumber(words, L"radius", read.radiusTolerance) &&
                      TakeNumber(words, L"angle", read.angleTolerance) &&
                      std::min({read.thicknessTolerance, read.radiusTolerance, read.angleTolerance}) >= leastTolerance;
        } else if (keyword == L"table")
            isKnown = TakeTable(reader.GetValues(), read.tables);
        else if (keyword == L"bend")
            isKnown = TakeBend(reader.GetValues(), read.tables);
        if (!isKnown)
            reader.Fail();
    }
    // One bad line refuses the whole file, as does the lack of a table, and data is then left as
    // it was.
    if (reader.HasFailed() || read.tables.empty())
        return JAxResult(MSG_ZU_BROKEN_BEND_TABLE, {path});
    if (!reader.GetUnitText().empty())
        read.tableUnit = reader.GetUnitText();
    data = std::move(read);
    return {};
}
