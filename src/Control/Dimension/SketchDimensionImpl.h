// A dimension of a sketch, in a plane or in space.
#pragma once

#include "Control/Dimension/SingleDimensionImpl.h"

class SketchDimensionImpl : public SingleDimensionImpl
{
public:
    // The last argument can be left out, which passes an empty path.
    SketchDimensionImpl(const TQuRef<KYxFeature>& sketch, const TQuRef<KYxNode>& dimension,
                        const TQuRef<KYxReal>& parameter, bool isDrawingEdit, const KYxSketchOccPath& path = {});

    void InitDialog(QVxDialog& dialog) override;
    // Only records the flag in m_place; the call itself updates nothing in a dialog that is
    // already filled.
    void SetFirstEdit(bool isFirst) { m_place.isFirstEdit = isFirst; }

protected:
    SmartPtr<ZOxChangeRequest> MakeRequest() override;

private:
    void SetLimits();

    QVxEditDimensionReq::Place m_place;
    SmartPtr<DimFormatOverrideReq> m_format;
};
