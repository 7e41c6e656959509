// Buttons that draw themselves and stay pressed, so that a preset can remember and set them.
#pragma once

class JEVxCheckableInterface
{
public:
    virtual ~JEVxCheckableInterface() = default;

    virtual bool IsChecked() const = 0;
    virtual bool SetChecked(bool on) = 0; // false: it can't be
};
