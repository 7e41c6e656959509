// By how much the user interface is larger on this screen than on one of 96 dots per inch.
#pragma once

class QOxQojUIMagnifier
{
public:
    enum EDirection : bool
    {
        Vertical = false,
        Horizontal = true,
    };

    static QOxQojUIMagnifier* Get();

    double GetScale(bool direction) const { return direction == Horizontal ? m_horizontal : m_vertical; }
    void SetScale(double horizontal, double vertical);
    int Scale(int pixels, bool direction) const { return static_cast<int>(pixels * GetScale(direction)); }

private:
    double m_horizontal = 1, m_vertical = 1;
};
