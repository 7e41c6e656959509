// Tells the common controls how the application draws over its views.
#pragma once

#include "Pravik/HUDUtil.h"

// The one made last answers.
class QVxQojHUDUtil : public QOxQojHUDUtil
{
public:
    QVxQojHUDUtil();
    QVxQojHUDUtil(const QVxQojHUDUtil&) = delete;
    QVxQojHUDUtil& operator=(const QVxQojHUDUtil&) = delete;
    ~QVxQojHUDUtil() override;

    void FillHUDStyle(QOxQojHUDStyle* style) const override;
    HWND GetMainFrameHwnd() const override;
};
