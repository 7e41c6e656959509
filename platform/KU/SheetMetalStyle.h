// Styles of sheet metal. So far they are no more than their names and descriptions.
#pragma once

#include "KU/StylesManager.h"

struct KUxSheetMetalData
{
    bool operator==(const KUxSheetMetalData&) const = default;
    template <class Fields> friend void KUxStyleFields(Fields&, KUxSheetMetalData&) {}
};

class KUxSheetMetalStyle : public KUxStyleOf<KUxSheetMetalData>
{
    TQU_META(KUxSheetMetalStyle)

public:
    KUxSheetMetalStyle();
    ~KUxSheetMetalStyle() override;

    static const char* GetInternalStylesCollectionNameStatic() { return KUxStylesManager::c_SheetMetalCollection; }
    const char* GetCollectionName() const override { return GetInternalStylesCollectionNameStatic(); }
};
