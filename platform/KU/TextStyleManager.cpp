/*
 * Keeps a document's fonts in one helper object of the main segment, each under a number. Of makes
 * that helper when it is missing, while Find only looks. Add asks Exists first, so a font that is
 * already stored gets the number it has.
 */
#include "KU/TextStyleManager.h"

#include "tqu/ValueImpl.h"

#include <cmath>

TQU_HELPER_META_IMPL(VOxTextStyleManager, TQuIDed)

VOxTextStyleManager::VOxTextStyleManager() = default;

bool JOxTextStyleTemplate::IsSame(const JOxTextStyleTemplate& other) const
{
    // Heights of 0.35 and 0.35 + 1e-8 count as one; an exact comparison would give them two
    // numbers.
    const auto isSame = [](double one, double another) { return std::abs(one - another) < 1e-7; };
    return face == other.face && weight == other.weight && flags == other.flags && isSame(height, other.height) &&
           isSame(aspectRatio, other.aspectRatio);
}

const VOxTextStyleManager* VOxTextStyleManager::Find(const TQuDatabase& database)
{
    return database.MainSegment().FindHelper<VOxTextStyleManager>().get();
}

VOxTextStyleManager& VOxTextStyleManager::Of(TQuDatabase& database)
{
    TQuRef<VOxTextStyleManager> manager = database.MainSegment().FindHelper<VOxTextStyleManager>();
    if (!manager)
        manager = TQuNew<VOxTextStyleManager>(database.MainSegment());
    return *manager;
}

int VOxTextStyleManager::Exists(const JOxTextStyleTemplate& style) const
{
    // IsSame leaves out textStyle, so it is compared here.
    for (const auto& [id, each] : m_styles)
        if (each.IsSame(style) && each.textStyle == style.textStyle)
            return id;
    return -1;
}

int VOxTextStyleManager::Add(const JOxTextStyleTemplate& style)
{
    if (const int same = Exists(style); same >= 0)
        return same;
    // One past the highest number: after 1, 2 and 5 comes 6, and the gap stays.
    const int id = m_styles.empty() ? 1 : m_styles.Get().rbegin()->first + 1;
    m_styles.Set(id, style);
    return id;
}
