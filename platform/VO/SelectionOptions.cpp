/*
 * Keeps two switches for the whole process, both off at the start, which no single options object
 * owns.
 */
#include "VO/SelectionOptions.h"

namespace {
bool s_useSorted = false, s_useReverseSorted = false;
}

bool VOxSelectionOptions::UseSortedSelection()
{
    return s_useSorted;
}
void VOxSelectionOptions::SetUseSortedSelection(bool use)
{
    s_useSorted = use;
}
bool VOxSelectionOptions::UseReverseSortedSelection()
{
    return s_useReverseSorted;
}
void VOxSelectionOptions::SetUseReverseSortedSelection(bool use)
{
    s_useReverseSorted = use;
}
