// Switch the active assembly between its lightweight state, in which only the pictures of its components are loaded,
// and its full one. Make one of each, with the id of its command.
#pragma once

#include "ZOUI/Command/CommandSupport.h"

class ZOxSceneDoc;

class ZOxLWGModeCommandSupport : public ZOxCommandSupport
{
public:
    using ZOxCommandSupport::ZOxCommandSupport;

    void OnCommand() override;

protected:
    static bool CanSwitch(const ZOxSceneDoc* document); // nothing is being switched, or edited in place

private:
    virtual void Switch(ZOxSceneDoc& document) = 0;
};

// Closes the assembly, and opens its file anew.
class ZOxToLWGModeCommandSupport : public ZOxLWGModeCommandSupport
{
public:
    using ZOxLWGModeCommandSupport::ZOxLWGModeCommandSupport;

    bool ShouldEnable() const override;
    bool ShouldSetCheck() const override;

private:
    void Switch(ZOxSceneDoc& document) override;
};

class ZOxToFullModeCommandSupport : public ZOxLWGModeCommandSupport
{
public:
    using ZOxLWGModeCommandSupport::ZOxLWGModeCommandSupport;

    bool ShouldEnable() const override;
    bool ShouldSetCheck() const override;

private:
    void Switch(ZOxSceneDoc& document) override;
};
