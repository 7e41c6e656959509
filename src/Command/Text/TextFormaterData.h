// What presets of the text formatting dialog hold beside controls: the fields, links and symbols of the edited text.
#pragma once

#include "Pravik/PresetsSupport.h"

class QVxTextFormater;

class QVxTextFormaterData : public JEVxLegacyDialogCustomData
{
public:
    QVxTextFormaterData(UINT controlId, QVxTextFormater& formater);

    bool HasBeenUpdated() const { return m_isUpdated; } // by a preset
    void SetUpdated(bool isUpdated) { m_isUpdated = isUpdated; }

    bool SaveToPreset() override;
    bool LoadFromPreset() override; // false, and the text stays as it was, when the value is damaged

protected:
    QVxTextFormater& m_formater;

private:
    bool m_isUpdated = false;
};

class QVxModelParamsTextFormaterData : public QVxTextFormaterData
{
public:
    static constexpr UINT kControlId = 4278;

    explicit QVxModelParamsTextFormaterData(QVxTextFormater& formater) : QVxTextFormaterData(kControlId, formater) {}

    bool SaveToPreset() override;
    bool LoadFromPreset() override;
};

class QVxDPropsTextFormaterData : public QVxTextFormaterData
{
public:
    static constexpr UINT kControlId = 4277;

    explicit QVxDPropsTextFormaterData(QVxTextFormater& formater) : QVxTextFormaterData(kControlId, formater) {}

    bool SaveToPreset() override;
    bool LoadFromPreset() override;
};

class QVxHyperlinkParamsFormaterData : public QVxTextFormaterData
{
public:
    static constexpr UINT kControlId = 4281;

    explicit QVxHyperlinkParamsFormaterData(QVxTextFormater& formater) : QVxTextFormaterData(kControlId, formater) {}

    bool SaveToPreset() override;
    bool LoadFromPreset() override;
};
