// The window beside an editor in which the user places the picture of the appearance.
#pragma once

#include "Command/Material/TavrineInteractor.h"
#include "MvMaterialUI/Editors/TextureEditor.h"
#include "ZOUI/Material/TavrineDialogBase.h"

class WAxHostedEditorDlg;

class WAxTextureEditorDlg : public ZOxTavrineDialogBase
{
public:
    WAxTextureEditorDlg(WAxTavrineInteractor* interactor, const WAxHostedEditorDlg& editor); // has to go before that

    void ResizeWindow(int width, int height); // the height stays

protected:
    void CreateHostedControl() override;
    CWnd* GetHostedControl() const override { return m_control.get(); }
    void DeleteHostedControl() override { m_control.reset(); }
    void HandleClose() override;

private:
    WAxTavrineInteractor* const m_interactor;
    const WAxHostedEditorDlg& m_editor;
    std::unique_ptr<Morvanta::MaterialUI::TextureEditor> m_control;
};
