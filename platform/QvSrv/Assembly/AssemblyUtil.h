// What other modules let happen to assemblies as a whole.
#pragma once

#include "QE/AbsPath.h"
#include "tqu/Interface.h"

class ZOxSceneDoc;

class QOxAssemblyUtil : public QOxStaticInterface
{
public:
    // Whether the assembly can do without the contents of its components: it has no features that change them.
    virtual bool CanBeLightweight(const ZOxSceneDoc& document) const = 0;
    // Loads the components of a lightweight assembly. False when one can't be loaded, which the user has been told.
    virtual bool ResolveInPlace(ZOxSceneDoc& document) const = 0;
    // The entry of the symbol that describes the weld at the end of the path. Welds have none yet.
    virtual QExAbsPath FindWeldingSymbol(const QExAbsPath& /*weld*/) const { return {}; }
};
constexpr JAxGUID JAxGuidForQOxAssemblyUtil = JAxGUID::FromName("QOxAssemblyUtil");
