// The objects in a rich edit control, as programs reach them, and what the control asks the program about objects and
// data.
#pragma once

#include "Windows/Text/TextFormat.h"
#include "Windows/Text/TextObject.h"

#include <cstddef>
#include <map>
#include <vector>

enum : int32_t
{
    REO_CP_SELECTION = -1,  // the position of an object that replaces the selection
    REO_IOB_SELECTION = -1, // the index of the object at the selection
};
enum : uint32_t
{
    REO_DYNAMICSIZE = 0x8,
    REO_BLANK = 0x10,
    REO_BELOWBASELINE = 0x2, // the object reaches as far below the line of writing as the text around it
    REO_INVERTEDSELECT = 0x4
};

struct REOBJECT
{
    int32_t cp = REO_CP_SELECTION;
    JAxGUID clsid;
    std::shared_ptr<TextObject> poleobj;
    uint32_t dwFlags = 0;
};

// Belongs to the control, and ends with it.
class IRichEditOle
{
public:
    virtual int GetObjectCount() const = 0;
    // In the order of the text. False when there is none.
    virtual bool GetObject(int index, REOBJECT& object) const = 0;
    // Takes the format of what it replaces, or of what would be typed there.
    virtual bool InsertObject(const REOBJECT& object) = 0;

protected:
    ~IRichEditOle() = default;
};

// The content of a clipboard or of a data object: bytes for each format.
using RichEditData = std::map<UINT, std::vector<std::byte>>;

enum class RichEditAnswer
{
    Accept,
    Refuse,  // or done: the control does nothing more
    Default, // the control does as if it hadn't asked
};

class IRichEditOleCallback
{
public:
    virtual ~IRichEditOleCallback() = default;

    // Before an object comes in with text. What is refused becomes a blank.
    virtual RichEditAnswer QueryInsertObject(const JAxGUID&) { return RichEditAnswer::Default; }
    // Before data of the clipboard is taken (`isImporting`), or only to know whether it would be. The format is 0 when
    // any may be taken; the answer may set one.
    virtual RichEditAnswer QueryAcceptData(const RichEditData&, UINT& /*format*/, bool /*isImporting*/)
    {
        return RichEditAnswer::Default;
    }
    // What the control copies; formats may be added.
    virtual void GetClipboardData(CHARRANGE, RichEditData&) {}
};
