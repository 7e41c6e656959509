// The dialog as assistive programs see it. While the user's actions are recorded, its value tells of clicks on cells of
// the list ("CellLeft|2|3"), and setting such a text does the same again.
#pragma once

#include "Command/Document/Files/ReplaceModelReferenceDialog.h"
#include "QojUia/ControlAccessible.h"

class QVxReplaceModelReferenceDialogAccessible : public UiaControlAccessible<QVxReplaceModelReferenceDialog>,
                                                 public UiaAccessibleValueInterface
{
public:
    explicit QVxReplaceModelReferenceDialogAccessible(const QVxReplaceModelReferenceDialog& dialog);

    void SetValue(const std::wstring& action) override;
    void PostCellLeft(int row, int column);
};
