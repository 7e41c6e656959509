// The control in which the user says how the picture of an appearance lies on surfaces. The appearance is the one that
// an editor has at the time.
#pragma once

#include "MvMaterialUI/Editors/AssetFields.h"

namespace Morvanta::MaterialUI {

class AppearanceEditor;

class TextureEditor : public CDialog
{
    DECLARE_MESSAGE_MAP()

public:
    TextureEditor(AppearanceEditor& editor, const KYxUnitContext& units); // which must not go before it
    ~TextureEditor() override;

    BOOL CreateFor(CWnd* parent);
    void Show(UINT except = 0); // as it is now
    void ForgetInput() { m_fields.Forget(); }
    bool CheckInput(); // false: something can't be used, and the user was told

private:
    void OnOK() override {} // each change is there already
    void OnCancel() override { GetParent()->SendMessage(WM_CLOSE); }
    void OnValueTyped(UINT id);
    void OnValueLeft(UINT id);
    void OnLock(UINT id);

    void AddLength(UINT id, int property, int other, int lock);

    AppearanceEditor& m_editor;
    AssetFields m_fields;
};

} // namespace Morvanta::MaterialUI
