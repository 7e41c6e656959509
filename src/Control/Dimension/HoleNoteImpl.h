// The values of a hole, in two columns: the hole, and its counterbore.
#pragma once

#include "Control/Dimension/DimensionEditImpl.h"
#include "Control/Dimension/EditedDimension.h"
#include "ky/Part/FeatureDimInfo.h"

#include <array>

// Each confirmed save yields one request at most, which holds all four values whether or not they
// were changed.
class HoleNoteImpl : public IDimensionEditImpl
{
public:
    HoleNoteImpl(const KYxFeatureHoleDimInfo& hole, bool isDrawingEdit);

    void DoDataExchange(CDataExchange* exchange) override;
    void InitDialog(QVxDialog& dialog) override;
    bool HasOkIcon() const override { return false; }

    CRect GetEditRect() const override { return {}; }
    bool MoveEdit(QVxDialog& dialog, const CRect& place) override;
    bool MovesOkButton() const override { return true; }
    void RefreshValueText() override;

    SmartPtr<ZOxChangeRequest> BuildRequest() override;
    std::vector<TQuRef<KYxReal>> GetEditedParameters() const override;

private:
    EditedDimension m_diameter, m_depth, m_counterboreDiameter, m_counterboreDepth;
    // Kept as a sum over the calls of MoveEdit(), which splits the total between the columns and
    // not the single step.
    int m_growth = 0; // of the dialog's width
    // Set by a saving data exchange, cleared by InitDialog() and BuildRequest().
    bool m_isConfirmed = false;
};
