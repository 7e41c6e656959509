// The editors of cells that hold no text to type: buttons that lie over them.
#pragma once

#include "Pravik/Button.h"

#include <functional>

// Opens a dialog.
class QVxButtonEditor : public QojButton
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxButtonEditor(std::function<void()> onClick) : m_onClick(std::move(onClick)) {}

private:
    void OnClicked();

    std::function<void()> m_onClick;
};

class QVxCheckBoxButtonEditor : public CButton
{
    DECLARE_MESSAGE_MAP()

public:
    bool IsChecked() const { return m_isChecked; }
    void SetChecked(bool isChecked);
    void DrawItem(DRAWITEMSTRUCT* draw) override;

private:
    void OnClicked() { SetChecked(!m_isChecked); }

    bool m_isChecked = false;
};
