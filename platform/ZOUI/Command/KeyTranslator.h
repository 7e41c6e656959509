// A step of a command that has a use of its own for keys which are pressed or released in a view.
#pragma once

struct MSG;

class ZOxKeyTranslator
{
public:
    virtual bool PreTranslateMessage(const MSG& message) = 0; // true: nothing else hears of the key

protected:
    ~ZOxKeyTranslator() = default;
};
