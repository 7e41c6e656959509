// The filter items that admit the features of assemblies and what belongs to them.
#pragma once

#include "KU/FilterItem.h"
#include "QvSrv/Selection/Assembly/AssemblyFeatureSelection.h"
#include "VOData/FilterItem.h"

// Filter items that judge selections from assemblies by class and sub-type bits. The first also
// takes a question about a mere class, in PreQualify, before there is a selection for Qualify. The
// other two judge ZOxSelection objects, and the last one looks at the class alone.
class QVxAssemblyFeatureFilter : public VOxTypeFilterItem
{
public:
    enum ESubType : uint32_t
    {
        Holes = 0x1,
        Extrusions = 0x2,
        Chamfers = 0x4,
        WeldBeads = 0x8,
        CosmeticWelds = 0x10,
        Revolutions = 0x20,
        Fillets = 0x40,
        Sweeps = 0x80,
        PushFaces = 0x100,
        Patterns = 0x200,
        MidSurfaces = 0x400,
        FaceOffsets = 0x800,
        Threads = 0x1000,
        // The bits from Holes to Patterns add up to 0x3FF, and Threads brings 0x1000; 0x400 and
        // 0x800 stay out.
        AnyButMidSurfacesAndOffsets = 0x13FF,
    };

    explicit QVxAssemblyFeatureFilter(uint32_t subtypes) : VOxTypeFilterItem(subtypes, true) {}

    bool PreQualify(const std::type_info& type) override;
    using VOxTypeFilterItem::Qualify;
    // The using line above keeps the base's other overloads visible, which this override would
    // otherwise hide.
    bool Qualify(const SmartPtr<VOxSelection>& selection) override;
};

// The next two don't care whether they are switched off.
class QVxAssemblyClientFeatureFilter : public ZOxTypeFilterItem
{
public:
    enum ESubType : uint32_t
    {
        ValidForPattern = 0x1,
    };

    explicit QVxAssemblyClientFeatureFilter(uint32_t subtypes);

    bool Qualify(const SmartPtr<ZOxSelection>& selection) override;
};

class QVxAssemblyFeatureFolderFilter : public ZOxTypeFilterItem // for other modules
{
public:
    QVxAssemblyFeatureFolderFilter() : ZOxTypeFilterItem(typeid(QVxAssemblyFeaturesFolderSelection), 0, true) {}

    bool Qualify(const SmartPtr<ZOxSelection>& selection) override
    {
        return selection && selection->IsA<QVxAssemblyFeaturesFolderSelection>();
    }
};
