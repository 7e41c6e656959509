#include "Ze/DimStyle.h"

ZExDimStyle::HoleForm ZExDimStyle::GetHoleForm(eHoleType type)
{
    enum // four follow each other that differ only in the thread
    {
        WholeThread,
        ThreadDepth,
        WholeThreadAndDrill,
        ThreadDepthAndDrill,
    };
    const auto threaded = [](HoleForm form, int thread) {
        form.isThreaded = true;
        form.hasThreadDepth = thread == ThreadDepth || thread == ThreadDepthAndDrill;
        form.showsTapDrill = thread == WholeThreadAndDrill || thread == ThreadDepthAndDrill;
        return form;
    };
    if (type < 0 || type >= eHoleTypes)
        return {};
    if (type < 30) { // five for each head: the first without a thread
        const HoleForm form{.isBlind = type >= 15, .head = EHead(type / 5 % 3)};
        return type % 5 ? threaded(form, type % 5 - 1) : form;
    }
    if (type < 42) { // tapered threads
        constexpr EHead kHeads[] = {NoHead, Countersink, Counterbore, NoHead, Countersink, Counterbore};
        const int place = (type - 30) % 6;
        return threaded({.isBlind = place >= 3, .head = kHeads[place], .isTapered = true},
                        type < 36 ? ThreadDepth : ThreadDepthAndDrill);
    }
    if (type < 44)
        return {.isBlind = type == 43, .head = Spotface};
    constexpr int kThreads[] = {WholeThread, WholeThreadAndDrill, ThreadDepth, ThreadDepthAndDrill};
    return threaded({.isBlind = type >= 48, .head = Spotface}, kThreads[type % 4]);
}

ZExDimStyle::SlotForm ZExDimStyle::GetSlotForm(eSlotType type)
{
    switch (type) {
    case eSlotWithCounterbore:
        return {false, Counterbore};
    case eSlotWithCountersink:
        return {false, Countersink};
    case eBlindSlot:
        return {true, NoHead};
    case eBlindSlotWithCounterbore:
        return {true, Counterbore};
    case eBlindSlotWithCountersink:
        return {true, Countersink};
    case eSlotWithSpotface:
        return {false, Spotface};
    case eBlindSlotWithSpotface:
        return {true, Spotface};
    default:
        return {};
    }
}
