// The fits among the tolerances of a dimension: the classes of its hole and shaft, which the size allows.
#include "Command/DimensionFormat/Dialog/Resources.h"
#include "Command/DimensionFormat/DimFormatTolerancePage.h"
#include "Control/Dimension/Resources.h"
#include "JAx/Message.h"
#include "MFC/App.h"
#include "WyKernel/StandardToleranceTables.h"

namespace {
using Tables = KYxStandardToleranceTables;

constexpr const wchar_t *kUsualHole = L"H7", *kUsualShaft = L"h7";

bool IsHoleOf(const std::wstring& name, double size)
{
    return !ZExDimBoxStateUtil::IsNATolDesignationString(name) && Tables::IsValidHoleTolerance(name, size);
}

bool IsShaftOf(const std::wstring& name, double size)
{
    return !ZExDimBoxStateUtil::IsNATolDesignationString(name) && Tables::IsValidShaftTolerance(name, size);
}
} // namespace

void QVxDimFormatTolerancePage::InitClasses(const std::wstring& hole, const std::wstring& shaft)
{
    const bool hasHole = IsHoleOf(hole, m_value), hasShaft = IsShaftOf(shaft, m_value);
    m_hole = hole;
    m_shaft = shaft;
    if (!UsingHoleToleranceMethod()) { // a fit that is chosen later begins with these
        if (!hasHole)
            m_hole = kUsualHole;
        if (!hasShaft)
            m_shaft = kUsualShaft;
        m_isHoleInUse = false;
        m_initial.hole = m_initial.shaft = L" "; // any class is another one
        return;
    }
    // The hole leads when its name is valid or when neither name is. With an invalid hole and a
    // valid "h7" the shaft leads and m_hole is emptied; with neither valid, m_hole keeps its name
    // as it came and m_shaft is emptied.
    m_isHoleInUse = hasHole || !hasShaft;
    if (!hasHole && hasShaft)
        m_hole.clear();
    if (!hasShaft)
        m_shaft.clear();
    // GetHole looks at m_isHoleInUse, so the starting classes are noted after the side and the
    // names are settled.
    m_initial.hole = GetHole();
    m_initial.shaft = m_shaft;
}

// A method with one class hands it out as the hole even if it is a shaft: with "h7" in use this
// returns "h7", which ApplyStyle stores as the first symbol.
std::wstring QVxDimFormatTolerancePage::GetHole() const
{
    return HasOneClass() && !m_isHoleInUse ? m_shaft : m_hole;
}

void QVxDimFormatTolerancePage::TakeFromTables()
{
    const auto found =
        m_isHoleInUse ? Tables::GetHoleTolerance(m_hole, m_value) : Tables::GetShaftTolerance(m_shaft, m_value);
    // A class that the tables don't have for this size gives default deviations instead of a
    // failure. The signs come from the numbers, not from the former buttons.
    const Tables::Deviations deviations = found.value_or(Tables::Deviations());
    m_upper = ExtractMaxTolSign(deviations.upper, m_upper, false);
    m_lower = ExtractMinTolSign(deviations.lower, m_lower, false);
}

// --- The boxes -------------------------------------------------------------------------------------------------------

// The boxes are selected anew when the page is updated.
void QVxDimFormatTolerancePage::ValidateToleranceZones(double oldSize, double newSize)
{
    if (Tables::GetFeatureSizeRow(oldSize) == Tables::GetFeatureSizeRow(newSize))
        return;
    m_holes.Fill(newSize);
    m_shafts.Fill(newSize);
    const bool hasHole = IsHoleOf(m_hole, newSize), hasShaft = IsShaftOf(m_shaft, newSize);
    // With no class left, the side in use stays in use and takes its usual class: a hole becomes
    // H7 with an empty shaft, a shaft h7 with an empty hole.
    if (!hasHole && !hasShaft) {
        m_hole = m_isHoleInUse ? kUsualHole : L"";
        m_shaft = m_isHoleInUse ? L"" : kUsualShaft;
        return;
    }
    m_isHoleInUse = hasHole;
    if (!hasHole)
        m_hole.clear();
    if (!hasShaft)
        m_shaft.clear();
}

void QVxDimFormatTolerancePage::ValidateToleranceCtrls()
{
    // After a method with two classes only the side in use survives here. If that one is empty it
    // gets its usual class, so that the fit isn't without any.
    if (HasOneClass()) {
        std::wstring& used = m_isHoleInUse ? m_hole : m_shaft;
        if (used.empty())
            used = m_isHoleInUse ? kUsualHole : kUsualShaft;
        (m_isHoleInUse ? m_shaft : m_hole).clear();
    }
    const auto select = [this](QVxFitCombo& box, const std::wstring& name) {
        if (!UsingHoleToleranceMethod() || box.HasChoice()) // what was typed and is no class stays to be mended
            box.Select(name);
    };
    select(m_holes, m_hole);
    select(m_shafts, m_shaft);
    const bool hasNoNumbers = UsingHoleToleranceMethod() && !HasOneClass() && !m_hole.empty() && !m_shaft.empty();
    if (!hasNoNumbers) // those of two classes are two pairs
        return;
    m_upperEdit.SetDisplayText(m_none, false);
    m_lowerEdit.SetDisplayText(m_none, false);
}

bool QVxDimFormatTolerancePage::ValidateData()
{
    if (!m_hWnd)
        return true;
    const auto refuse = [this](uint32_t message, CWnd& control) {
        // The page has to be in front before one of its controls can take the focus.
        static_cast<CPropertySheet*>(GetParent())->SetActivePage(this);
        AfxMessageBox(JAxUtil::LoadJAxMessage(message), MB_OK | MB_ICONINFORMATION);
        control.SetFocus();
        return false;
    };
    // An upper deviation of +0.1 with a lower one of +0.2 is refused; equal ones pass.
    if (GetTolMaximum() < GetTolMinimum())
        return refuse(MSG_TOLERANCE_CROSSED, m_upperEdit);
    if (!UsingHoleToleranceMethod() || (m_holes.HasChoice() && m_shafts.HasChoice()))
        return true;
    return refuse(MSG_DIM_NO_SUCH_FIT, m_holes.HasChoice() ? m_shafts : m_holes);
}

// --- What the user does ----------------------------------------------------------------------------------------------

void QVxDimFormatTolerancePage::ChooseClass(bool isHole)
{
    std::wstring &own = isHole ? m_hole : m_shaft, &other = isHole ? m_shaft : m_hole;
    // An empty class is accepted only under a method with two classes whose other box still has
    // one; that other side then comes into use.
    if (const std::wstring name = (isHole ? m_holes : m_shafts).GetClass(); !name.empty()) {
        own = name;
        if (HasOneClass()) {
            m_isHoleInUse = isHole;
            other.clear();
            (isHole ? m_shafts : m_holes).Select({});
        }
    } else if (!HasOneClass() && !other.empty()) {
        own.clear();
        m_isHoleInUse = !isHole;
    }
    // Otherwise the fit would have no class at all, and the box shows the one that it has.
    UpdateDialog();
    // UpdateDialog goes first, as it takes the deviations of the new class from the tables, which
    // ApplyStyle then writes.
    ApplyStyle();
}
