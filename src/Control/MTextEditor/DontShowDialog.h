// A dialog that the user can choose not to see again. The choice is kept by the dialog's caption.
#pragma once

#include "Control/MTextEditor/UiDialogProxy.h"

class CDontShowDialog : public PkPxCMvUiDialogProxy
{
    DECLARE_DYNAMIC(CDontShowDialog)
    DECLARE_MESSAGE_MAP()

public:
    static constexpr int kNotShown = 3; // the result of a dialog that the user doesn't want to see

    CDontShowDialog(UINT templateId, UINT checkBoxId, CWnd* parent = nullptr)
        : PkPxCMvUiDialogProxy(templateId, parent), m_checkBoxId(checkBoxId)
    {
    }

    static void SetRegistryRoot(std::wstring_view key); // the choices are kept below it; for other modules

    intptr_t DoModal() override { return DoModal(false); }
    virtual intptr_t DoModal(bool force); // forced, it shows whatever the user chose

    BOOL OnInitDialog() override;
    void OnDestroy();

private:
    bool ShouldShow() const;
    void SaveShowState() const;

    UINT m_checkBoxId;
    bool m_isUnwanted = false;
    bool m_isForced = false;
};
