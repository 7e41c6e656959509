// The measuring that a value edit starts. The measure tool lies above the controls: it registers how to make one.
#pragma once

#include "ZOUI/Command/State.h"

#include <cstdint>
#include <memory>

class QVxRVECMeasureState : public ZOxComplexState
{
public:
    using Make = std::unique_ptr<QVxRVECMeasureState> (*)();

    // Without a dialog the state tells its target the value (RVEC_MEASURED) and, in any case, that it has ended
    // (RVEC_MEASURE_ENDED).
    virtual void SetNotifyTarget(CCmdTarget* target) = 0; // not owned
    virtual void SetDialogUse(bool use) = 0;
    virtual void SetDistAngle(uint32_t mode) = 0;                           // a QVxMeasurement::EDistAngleType
    virtual void SetMeasureFullPrecisionDiameter(bool isFullPrecision) = 0; // of the text that it tells

    // Lets the default command of the document in front run it, so that other documents can be measured.
    virtual void StartInFrontDocument() = 0;
    virtual void EndInFrontDocument() = 0; // wherever that was

    static std::unique_ptr<QVxRVECMeasureState> Create(); // null when nobody can measure

    // Registers how to make one, as long as it exists.
    class Factory
    {
    public:
        explicit Factory(Make make);
        Factory(const Factory&) = delete;
        Factory& operator=(const Factory&) = delete;
        ~Factory();
    };
};
