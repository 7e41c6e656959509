// Which cells of a parameter the user may change.
#pragma once

#include "WyKernel/Real.h"
#include "ky/Parameters/ParameterAttributes.h"

enum ParamColumn : int
{
    PARAM_NAME = 0,
    PARAM_CONSUMERS = 1,
    PARAM_UNIT = 2,
    PARAM_EQUATION = 3,
    PARAM_NOMINAL_VALUE = 4,
    PARAM_RULE = 5,
    PARAM_TOLERANCE = 6,
    PARAM_MODEL_VALUE = 7,
    PARAM_KEY = 8,
    PARAM_EXPORT = 9,
    PARAM_COMMENT = 10,
    PARAM_COLUMN_COUNT = 11,
};

struct ParamCellTraits
{
    explicit ParamCellTraits(const KYxScalar& parameter);

    bool IsReadOnly(int column) const;

    KYxScalar::EScalarType type;
    bool isTableDriven;
    bool isReference; // it only tells a value
    bool isDeletable; // otherwise only its own command changes it
    bool isUser;
    bool isLinked;
    bool isOfBoundingVolume;
    JUxFinishParameterAttribute::EType finish;
    bool isOfStyle; // of a rule style of sheet metal
    bool isLocked;  // it accepts no change but its key and export marks
};
