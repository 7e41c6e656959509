/*
 * Keeps the program's one pair of scale factors, which SetScale replaces together.
 */
#include "Pravik/UIMagnifier.h"

QOxQojUIMagnifier* QOxQojUIMagnifier::Get()
{
    static QOxQojUIMagnifier magnifier;
    return &magnifier;
}

void QOxQojUIMagnifier::SetScale(double horizontal, double vertical)
{
    m_horizontal = horizontal;
    m_vertical = vertical;
}
