// A field of the heads-up display into which a value is typed.
#pragma once

class ZOxHeadsUpDisplayRVECField
{
public:
    virtual ~ZOxHeadsUpDisplayRVECField() = default;

    virtual bool IsMenuDisabled() const = 0;        // the arrow in the field does nothing
    virtual void EditedViaMRU(bool isChoosing) = 0; // the list of recent values opens, and closes
};
