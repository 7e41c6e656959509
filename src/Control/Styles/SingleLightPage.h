// One light of a lighting style: from where it shines, how strongly, in which colour, and what it turns with.
#pragma once

#include "Control/Styles/LightingPage.h"
#include "Pravik/BitmapStatic.h"
#include "Pravik/Button.h"
#include "Pravik/ColorButton.h"

class QVxStandardLightingPage;

class QVxSingleLightPage : public QVxLightingPage
{
    DECLARE_MESSAGE_MAP()

public:
    // The owner has the tab of the light.
    QVxSingleLightPage(QVxLightingStyleSheet& sheet, QVxStandardLightingPage& owner, size_t index);

    void ShowStyle(const ZOxLightingData& data) override;
    void SetIsDirty(bool isDirty) override;
    bool IsDirty() const override { return false; } // the owner is

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    void InitializeControls() override;
    void StoreStyle(ZOxLightingData& data) const override;

private:
    void OnColor();
    void OnFixedToCamera() { FixTo(m_cameraButton.GetCheck() ? JOxLight::TurnsWithCamera : JOxLight::StaysWithModel); }
    void OnFixedToModel() { FixTo(m_modelButton.GetCheck() ? JOxLight::StaysWithModel : JOxLight::TurnsWithCamera); }
    void FixTo(JOxLight::ESpace space);
    void ShowSpace();

    QVxStandardLightingPage& m_owner;
    const size_t m_index;
    JOxLight m_light; // but for what the sliders show
    QVxLightingValue m_azimuth, m_elevation, m_intensity;
    QojBitmapStatic m_picture;
    QVxColorButton m_colorButton;
    QojButton m_cameraButton, m_modelButton; // one of them is pressed
};
