// The fields of the heads-up display as automated tests see them: one edit, which types into the active field.
#pragma once

#include "Control/Hosted/MFCHUDFieldDialog.h"
#include "QojUia/ControlAccessible.h"

class QVxMFCHUDFieldDialogAccessible : public UiaControlAccessible<QVxMFCHUDFieldDialog>
{
public:
    explicit QVxMFCHUDFieldDialogAccessible(const QVxMFCHUDFieldDialog& dialog);

    CRect GetRect() const override; // of the client area

    void PostValueChanged(const std::wstring& value);
};

class QVxMFCHUDFieldDialogValueAccessible : public UiaAccessibleBase, public UiaAccessibleValueInterface
{
public:
    explicit QVxMFCHUDFieldDialogValueAccessible(QVxMFCHUDFieldDialogAccessible& dialog);

    void SetValue(const std::wstring& text) override;

private:
    QVxMFCHUDFieldDialogAccessible& m_dialog;
};
