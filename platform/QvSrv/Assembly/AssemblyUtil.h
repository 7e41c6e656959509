// What other modules let happen to assemblies as a whole.
#pragma once

#include "KU/Selection.h"
#include "QE/AbsPath.h"
#include "tqu/Interface.h"

class KYxAssemblyFeature;
class ZOxDesignView;
class ZOxSceneDoc;

class QOxAssemblyUtil : public QOxStaticInterface
{
public:
    // Whether the assembly can do without the contents of its components: it has no features that change them.
    virtual bool CanBeLightweight(const ZOxSceneDoc& document) const = 0;
    // Loads the components of a lightweight assembly. False when one can't be loaded, which the user has been told.
    virtual bool ResolveInPlace(ZOxSceneDoc& document) const = 0;
    // The entry of the symbol that describes the weld at the end of the path; empty when it has none.
    virtual QExAbsPath FindWeldingSymbol(const QExAbsPath& /*weld*/) const { return {}; }
    // The user has had the assembly's model updated.
    virtual void OnUpdated(ZOxSceneDoc& /*document*/) const {}
};
constexpr JAxGUID JAxGuidForQOxAssemblyUtil = JAxGUID::FromName("QOxAssemblyUtil");

class QOxAssemblyDesignViewUtil : public QOxStaticInterface
{
public:
    virtual void OnUpdated(ZOxDesignView& view) const = 0; // the same, for the view that is active there
};
constexpr JAxGUID JAxGuidForQOxAssemblyDesignViewUtil = JAxGUID::FromName("QOxAssemblyDesignViewUtil");

class QOxFeatureUtils : public QOxInterface
{
public:
    virtual bool IsKeptFromPicks(const TQuRef<KYxAssemblyFeature>& feature) const = 0; // of the assembly
};
constexpr JAxGUID JAxGuidForQOxFeatureUtils = JAxGUID::FromName("QOxFeatureUtils");

class QOxAssemblyUIUtil : public QOxStaticInterface
{
public:
    // Whether something of the document can be changed in the window of another one that shows it, without being edited
    // there.
    virtual bool CanEditOutOfScope(const ZOxSceneDoc& document, const ZOxSceneDoc& shownIn) const = 0;
    // Whether the user has picked a component that has no surfaces, as it is only listed or its file is missing: it
    // can't look like anything.
    virtual bool HasNoSurfaces(const SmartPtr<ZOxSelection>& picked) const = 0;
    // Edits a document in its place: the path begins with the one in front, and each shows the next. Of several places
    // the first is taken. False when the object can't be changed there even so.
    virtual bool ActivateDocumentPath(const std::vector<ZOxSceneDoc*>& path, const TQuRef<TQuIDed>& object) const = 0;
};
constexpr JAxGUID JAxGuidForQOxAssemblyUIUtil = JAxGUID::FromName("QOxAssemblyUIUtil");
