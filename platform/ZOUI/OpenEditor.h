// The field over a name in the browser, or over a cell of a list, in which the user is typing. What he typed belongs to
// the document in front: whoever saves it, closes it or shows another one ends the field first.
#pragma once

class ZOxOpenEditor
{
public:
    static void TakeOver(); // what is typed, as Enter does; an emptied name is none
    static void Drop();     // as Esc does
};
