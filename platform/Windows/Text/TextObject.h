// Objects that are embedded in a text, where each takes the place of one character, and their classes, which are known
// by an id.
#pragma once

#include "Windows/Guid.h"
#include "Windows/Types.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

class TextObject
{
public:
    static constexpr wchar_t kCharacter = 0xFFFC;

    virtual ~TextObject() = default;
    virtual SIZE GetSize() const = 0;            // pixels
    virtual int GetDescent() const { return 0; } // how much of that lies below the line of writing
    // A selected one has the text colour of the context, whatever its own is.
    virtual void Draw(HDC dc, const RECT& place, bool isSelected) = 0;

    uint32_t flags = 0x2; // REO_...: how it stands in the line

    // What is saved with the text. An object without a registered class is lost there.
    virtual JAxGUID GetClassId() const { return {}; }
    virtual std::string Save() const { return {}; } // any bytes
    virtual bool Load(std::string_view) { return true; }

    // Whoever shows the object hears of changes of its size and look.
    std::function<void()> onChange;
};

// Makes objects of a class known while it exists.
class TextObjectClass
{
public:
    using Make = std::function<std::shared_ptr<TextObject>()>;

    TextObjectClass(const JAxGUID& id, Make make);
    TextObjectClass(const TextObjectClass&) = delete;
    TextObjectClass& operator=(const TextObjectClass&) = delete;
    ~TextObjectClass();

    static std::shared_ptr<TextObject> Create(const JAxGUID& id); // null when nobody knows the class

private:
    JAxGUID m_id;
    Make m_make;
};
