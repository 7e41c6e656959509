// Where a section of a loft is and how large. Each is told in one of two ways; which one is settled elsewhere.
#pragma once

#include "Control/Dimension/DimensionEditImpl.h"
#include "Control/Dimension/EditedDimension.h"
#include "ky/Part/FeatureDimInfo.h"

class LoftNoteImpl : public IDimensionEditImpl
{
public:
    LoftNoteImpl(const KYxFeatureLoftDimInfo& section, bool isDrawingEdit);

    void DoDataExchange(CDataExchange* exchange) override;
    void InitDialog(QVxDialog& dialog) override;
    void OnPaint(QVxDialog& dialog) override;
    bool HasOkIcon() const override { return false; }

    CRect GetEditRect() const override { return {}; }
    bool MoveEdit(QVxDialog&, const CRect&) override { return false; } // the dialog keeps its width
    bool MovesOkButton() const override { return false; }
    void RefreshValueText() override;

    SmartPtr<ZOxChangeRequest> BuildRequest() override;
    std::vector<TQuRef<KYxReal>> GetEditedParameters() const override;

private:
    bool HasSize() const; // of its own
    QVxEditedValue GetValue(const TQuRef<KYxReal>& parameter) const;

    KYxFeatureLoftDimInfo m_section;
    EditedDimension m_position, m_size; // those in use
    bool m_isConfirmed = false;
};
