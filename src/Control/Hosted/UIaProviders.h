// What automated tests see over a view: the display beside the cursor with its fields, and glyphs. It is there when the
// environment variable ZedadaroEnableWAxUIA is set.
#pragma once

#include "QojUia/AccessibleBase.h"

class VOxSceneView;

struct UIaDM
{
    static bool UIaPermitted(); // read once
    static bool
    UIaAccessible(const VOxSceneView* view = nullptr); // whether its glyphs get elements; null: the active one
};

class UIaProvider : public UiaAccessibleBase
{
public:
    using UiaAccessibleBase::UiaAccessibleBase;

    std::wstring GetText() const override { return UiaAccessibleBase::GetText().substr(0, 32); }
};

// The element of a view.
class UIaSceneViewProvider : public UIaProvider
{
public:
    explicit UIaSceneViewProvider(HWND view, UiaAccessibleBase* parent = nullptr);

    bool IsValid() const override;
    HWND GetHwnd() const override { return m_view; }

private:
    HWND m_view;
};

struct UIaRegistry
{
    static UIaSceneViewProvider* CurrentRoot(); // null: there is none, or its view is gone
    static void SetCurrentView(VOxSceneView& view);
    static void RaiseStructureChanged();
};
