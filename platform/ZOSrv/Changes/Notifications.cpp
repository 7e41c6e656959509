/*
 * Puts the change counts of an object into a record of numbered fields, together with the object's
 * address, and finds a field by its number.
 */
#include "ZOSrv/Changes/Notifications.h"

#include "VOData/SceneNodeUtil.h"

#include <algorithm>

YAZxNotificationRecord::YAZxNotificationRecord(const TQuIDed& owner, const YAZxChangeCounts& counts)
    : m_address(VOxSceneNodeUtil::GetAddress(owner))
{
    using Info = YAZxNotificationField::Info;
    static constexpr Info kShape{"Shape", Info::Count}, kParameters{"Parameters", Info::Count},
        kContents{"Contents", Info::Count};
    m_fields = {{1, kShape, counts.shape}, {2, kParameters, counts.parameters}, {3, kContents, counts.contents}};
}

const YAZxNotificationField* YAZxNotificationRecord::Field(uint32_t id) const
{
    // An unknown id gives null. The result points into m_fields, so it mustn't outlive the record.
    const auto found = std::ranges::find(m_fields, id, &YAZxNotificationField::FieldID);
    return found == m_fields.end() ? nullptr : &*found;
}
