// How a value edit gets its value from outside: measured, named by touching a dimension, or chosen from a list.
//
// The edit asks its notify target, which is the value-entry controller as a rule, and gets the answer later. All
// messages are command notifications with the code CN_RELAYED_EVENT and a record, or none, as their data.
#pragma once

#include "MFC/String.h"
#include "WyKernel/Fragment.h"

class CWnd;

enum EValueNotification : UINT
{
    // --- From a value edit to its notify target
    RVEC_MEASURE = 34681, // QVxSendRVECData
    RVEC_SHOW_DIMENSIONS = 34679,
    RVEC_TOLERANCE = 34670,
    RVEC_LIST_CLOSED = 34917,
    RVEC_RECENT_VALUE_CHOSEN = 34916,
    RVEC_MENU_BUTTON_PRESSED = 34824, // the heads-up field, or else the edit
    RVEC_MENU_CLOSED = 34830,         // without a choice
    RVEC_CLICKED = 34831,             // the heads-up field
    RVEC_TEXT_CHANGED = 34934,        // QVxValueTextChange
    RVEC_MENU_OPENING = 34935,
    RVEC_RANGE_CHECK = 34941, // QVxValueRangeCheck: the value keeps the limits, but the target may know others
    RVEC_DESTROYED = 34938,

    // --- To a value edit
    RVEC_PARAMETER_RENAMED = 34811, // "name=expression" has done its work; only the value stays

    // --- From an edit to the commands of the document
    RVEC_LIST_PARAMETERS = 34642, // QVxSendRVECData; answered at once in QVxReceiveRVECData
    RVEC_NEW_PARAMETER = 34643,   // the Parameters dialog opens next, for the running command

    // --- Between the controller, the measure tool and whoever runs the controller
    RVEC_PARAMETER_TOUCHED = 34622, // QVxRVECPickData
    RVEC_MEASURED = 34665,          // QVxReceiveRVECData; also a window message to an edit
    RVEC_MEASURE_STARTED = 34816,
    RVEC_MEASURE_ENDED = 34814,
    RVEC_MEASURED_FOR_TARGET = RVEC_MEASURE, // QVxReceiveRVECData that the controller doesn't put in itself
    RVEC_TOLERANCE_CLOSED = 34939,
};

// What a record is, since two of them travel under RVEC_MEASURE.
struct QVxRVECData
{
    enum class EKind
    {
        Request,
        Answer,
    };
    const EKind record;

protected:
    explicit QVxRVECData(EKind kind) : record(kind) {}
    QVxRVECData(const QVxRVECData&) = default;
    QVxRVECData& operator=(const QVxRVECData&) { return *this; }
};

struct QVxSendRVECData : QVxRVECData
{
    QVxSendRVECData() : QVxRVECData(EKind::Request) {}
    void Init() { *this = {}; }

    int kind = 0;                                                 // an EValueType
    CWnd* requester = nullptr;                                    // the parent of a list of parameters
    TQuRef<KYxFragment> fragment;                                 // whose parameters are offered
    RECT rect{};                                                  // beside which the list opens, on the screen
    const KYxExternalVariableLookupFunctionCtx* lookup = nullptr; // null: all are offered
};

struct QVxReceiveRVECData : QVxRVECData
{
    QVxReceiveRVECData() : QVxRVECData(EKind::Answer) {}
    void Reset() { *this = {}; }

    const std::wstring& GetData() const { return text; }
    void SetText(const std::wstring& newText) { text = newText; }

    bool isReceived = false;
    double value = 0;  // as it is inside
    std::wstring text; // to be put into the edit
};

// Lives as long as its notification.
struct QVxRVECPickData
{
    static constexpr uint16_t kTouchedDimension = 2;

    uint16_t kind = 0;
    std::wstring text; // the parameter's name
    TQuRef<KYxReal> parameter;
    bool isHandled = false;
};
