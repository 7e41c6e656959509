// The field over a name in the browser, or over a cell of a list, in which the user is typing. What he typed belongs to
// the document in front: whoever saves it, closes it or shows another one ends the field first.
#pragma once

class ZOxOpenEditor
{
public:
    static bool TakeOver(); // what is typed, as Enter does; an emptied name is none. False: it waits for a correction
    static void Drop();     // as Esc does
};

// A window that opens such fields itself.
class ZOxEditorOwner
{
public:
    virtual bool EndEditor(bool isKept) = 0; // if one is open. False: what is typed is wrong

protected:
    ~ZOxEditorOwner() = default;
};
