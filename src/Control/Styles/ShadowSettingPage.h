// The page of a lighting style on which the user says where shadows come from and how strong they are.
#pragma once

#include "Control/Styles/LightingPage.h"
#include "MFC/ComboBox.h"

class QVxShadowSettingPage : public QVxLightingPage
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxShadowSettingPage(QVxLightingStyleSheet& sheet);

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    void ShowStyle(const ZOxLightingData& data) override;
    void StoreStyle(ZOxLightingData& data) const override;

private:
    CComboBox m_direction;
    QVxLightingValue m_density, m_softness, m_intensity;
};
