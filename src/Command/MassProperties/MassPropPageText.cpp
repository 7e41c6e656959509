// What the Copy button of the page of mass properties puts on the clipboard: a line for each value, with tabs between
// its cells, and footnotes for what isn't as it was computed.
#include "Command/MassProperties/CompDefMassPropPage.h"
#include "Command/MassProperties/ComponentMassPropPage.h"
#include "Command/MassProperties/Resources.h"
#include "JAx/Message.h"
#include "Windows/System/Clipboard.h"
#include "ZOSrv/Preferences/ReportPreferences.h"
#include "ZOSrv/SceneDoc.h"

using State = VYxMassPropState;

namespace {
// WriteToClipboard first brings the values in line with what is typed, then joins the caption, the
// header of the page in question and the text from CreateClipboardString. That method takes the
// numbers from the strings that the formatter already holds, and uses the state only for marks,
// footnotes and the last line. One asterisk marks a single value, two mark a whole block, and the
// footnotes at the end explain both.
constexpr wchar_t kNewLine[] = L"\r\n";

// The error is a fraction: 0.01 is shown as 1.000000%. ReadValue cuts this text off again by
// looking for the label and dropping one character before it, so the bracket must stay directly in
// front of the label.
std::wstring CalcPrecisionString(double error)
{
    CString text;
    text.Format(L" (%s = %f%%)", JAxUtil::LoadJAxMessage(MSG_MASS_ERROR_LABEL), error * 100);
    return text;
}

bool IsOwn(State::EStatus status)
{
    return status == State::Overridden || status == State::Derived;
}

// A lower triangle, as the tensor is symmetric.
std::wstring DescribeTensor(const QVxMassPropUnits::Tensor& tensor)
{
    // The six elements lie row by row: 1 is Iyx, 2 is Iyy, 3 to 5 are the row of z. The names of a
    // row share one cell, and each value has its own.
    return L"\tIxx        \t" + tensor[0] + kNewLine +                     //
           L"\tIyx Iyy    \t" + tensor[1] + L"\t" + tensor[2] + kNewLine + //
           L"\tIzx Izy Izz\t" + tensor[3] + L"\t" + tensor[4] + L"\t" + tensor[5] + kNewLine;
}

std::wstring DescribeAxes(const std::array<const wchar_t*, 3>& names, const std::array<CString, 3>& values)
{
    std::wstring text;
    for (size_t axis = 0; axis < names.size(); ++axis)
        text += std::wstring(L"\t") + names[axis] + L":\t" + values[axis] + kNewLine;
    return text;
}
} // namespace

// --- What was measured -----------------------------------------------------------------------------------------------

CString QVxMassPropPage::GetClipboardHeader() const
{
    return GetDoc() ? CString(GetDoc()->GetTitle()) : CString();
}

CString QVxComponentMassPropPage::GetClipboardHeader() const
{
    CString solids;
    for (const uint32_t solid : m_selection) {
        // The entries of the list and m_entryIds run in parallel, so the position of the id is
        // also the index of the text.
        const auto entry = std::ranges::find(m_entryIds, solid);
        CString name;
        if (solid != kWholePart && entry != m_entryIds.end())
            m_solidsBox.GetLBText(int(entry - m_entryIds.begin()), name);
        // The whole part adds no name, so a selection of it alone leaves the text empty, and the
        // title of the document is used below, as it is when nothing is selected.
        if (!solids.empty())
            solids += QVxCheckComboBox::s_separator;
        solids += name;
    }
    return (solids.empty() ? QVxMassPropPage::GetClipboardHeader() : solids) + kNewLine;
}

CString QVxCompDefMassPropPage::GetClipboardHeader() const
{
    return (m_document ? m_document->GetTitle() : std::wstring()) + L"/" + m_name + kNewLine;
}

void QVxMassPropPage::WriteToClipboard()
{
    if (!CheckTypedValues())
        return;
    if (m_canCalculate && (HasUncomputedText(IDC_MASS_MASS) || HasUncomputedText(IDC_MASS_VOLUME)))
        UpdateMassProps(); // the moments belong to that mass
    CString material;
    m_materialBox.GetWindowText(material);
    // The additions go into a state of their own, so m_state stays as it is.
    State output;
    CreateOutputMassProps(output);
    SetClipboardText(
        JAxUtil::LoadJAxMessage(MSG_MASS_TEXT_CAPTION) + L" " + GetClipboardHeader() +
        m_formatter.CreateClipboardString(material, &output, m_includesCosmeticWelds, m_usesQuantityOverrides));
}

// --- Its values ------------------------------------------------------------------------------------------------------

std::wstring QVxMassPropUnitsFormatter::CreateClipboardString(std::wstring material, const State* state,
                                                              bool hasCosmeticWelds, bool usesQuantityOverrides) const
{
    const bool hasOwnMass = IsOwn(state->massStatus), hasOwnVolume = IsOwn(state->volumeStatus),
               hasOwn = hasOwnMass || hasOwnVolume, isAdjusted = hasCosmeticWelds || usesQuantityOverrides;
    const std::wstring convention =
        L"(" +
        JAxUtil::LoadJAxMessage(ZOxReportPreferences().GetPosIntConvention() ? MSG_MASS_TEXT_POSITIVE_CONVENTION
                                                                             : MSG_MASS_TEXT_NEGATIVE_CONVENTION) +
        L")";

    std::wstring text;
    const auto value = [&](bool isMarked, uint32_t label, const std::wstring& shown) {
        text += (isMarked ? L"\t*" : L"\t") + JAxUtil::LoadJAxMessage(label) + L"\t" + shown + kNewLine;
    };
    const auto heading = [&](uint32_t label, const std::wstring& behind = {}) {
        // The closing line below the footnotes is written with this too, and so starts with the
        // same two asterisks as the blocks it explains.
        text += (hasOwn || isAdjusted ? L"**" : L"") + JAxUtil::LoadJAxMessage(label) + behind + kNewLine;
    };
    text += JAxUtil::LoadJAxMessage(MSG_MASS_TEXT_GENERAL) + kNewLine;
    value(false, MSG_MASS_TEXT_MATERIAL, L"{" + material + L"}");
    value(false, MSG_MASS_TEXT_DENSITY, density);
    // If only the mass is the user's own and no flag is set, this line gets an asterisk, area and
    // volume get none, and each heading from the center on gets two.
    value(hasOwnMass || isAdjusted, MSG_MASS_TEXT_MASS, mass);
    value(isAdjusted, MSG_MASS_TEXT_AREA, area);
    value(hasOwnVolume || isAdjusted, MSG_MASS_TEXT_VOLUME, volume);
    heading(MSG_MASS_TEXT_CENTER, L":");
    text += DescribeAxes({L"X", L"Y", L"Z"}, center);
    heading(MSG_MASS_TEXT_CENTRAL_INERTIA, convention);
    text += DescribeTensor(centralInertia);
    heading(MSG_MASS_TEXT_GLOBAL_INERTIA, convention);
    text += DescribeTensor(globalInertia);
    heading(MSG_MASS_TEXT_PRINCIPAL_MOMENTS);
    text += DescribeAxes({L"I1", L"I2", L"I3"}, principalMoments);
    heading(MSG_MASS_TEXT_RADII);
    text += DescribeAxes({L"Rx", L"Ry", L"Rz"}, radiiOfGyration);
    // An error here stands for something to tell, not for a failure: its text becomes the last
    // line, with or without footnotes.
    const JAxResult unweighed = kyx::TellUnweighed(*state);
    const std::wstring last = unweighed.IsError() ? unweighed.GetString() + kNewLine : std::wstring();
    if (!hasOwn && !isAdjusted)
        return text + last;

    const wchar_t* mark = L"*"; // before the first footnote
    const auto footnote = [&](bool isNeeded, uint32_t message) {
        // The exchange hands out the asterisk once and a space from then on. With an own mass and
        // cosmetic welds the first footnote starts with an asterisk, and the second is indented by
        // a space to line up with it.
        if (isNeeded)
            text += std::exchange(mark, L" ") + JAxUtil::LoadJAxMessage(message) + kNewLine;
    };
    footnote(hasOwn, MSG_MASS_NOTE_OVERRIDDEN);
    footnote(hasCosmeticWelds, MSG_MASS_NOTE_COSMETIC_WELDS);
    footnote(usesQuantityOverrides, MSG_MASS_NOTE_QUANTITY_OVERRIDES);
    // Two or more causes share one text; an own mass and an own volume together count as one.
    // After the return above at least one cause is left, so the last branch can only mean the
    // quantities.
    heading(int(hasOwn) + hasCosmeticWelds + usesQuantityOverrides > 1 ? MSG_MASS_NOTE_WITHOUT_SEVERAL
            : hasOwn                                                   ? MSG_MASS_NOTE_BY_OVERRIDES
            : hasCosmeticWelds                                         ? MSG_MASS_NOTE_WITHOUT_WELDS
                                                                       : MSG_MASS_NOTE_WITHOUT_QUANTITIES);
    return text + last;
}

std::wstring QVxMassPropUnitsFormatter::VolumeCalcPrecisionString() const
{
    return CalcPrecisionString(volumeError);
}

std::wstring QVxMassPropUnitsFormatter::AreaCalcPrecisionString() const
{
    return CalcPrecisionString(areaError);
}
