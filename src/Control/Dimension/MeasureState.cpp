/*
 * Holds one function pointer for the whole program: a Factory sets it and clears it again when
 * destroyed, and Create() calls it or returns null.
 */
#include "Control/Dimension/MeasureState.h"

namespace {
QVxRVECMeasureState::Make& GetMeasureStateMaker()
{
    // Being local to the function, it is ready even for a Factory that is a global object.
    static QVxRVECMeasureState::Make make = nullptr;
    return make;
}
} // namespace

std::unique_ptr<QVxRVECMeasureState> QVxRVECMeasureState::Create()
{
    const Make make = GetMeasureStateMaker();
    return make ? make() : nullptr;
}

QVxRVECMeasureState::Factory::Factory(Make make)
{
    GetMeasureStateMaker() = make;
}

QVxRVECMeasureState::Factory::~Factory()
{
    GetMeasureStateMaker() = nullptr;
}
