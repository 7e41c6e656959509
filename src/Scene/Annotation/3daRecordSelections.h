// The selections of what stands only in the model browser, and gathers annotations or the faces that these mean.
#pragma once

#include "KU/SelectionSet.h"
#include "VOData/FilterItem.h"
#include "VOData/Selection.h"
#include "Ze/Annotation/CompositeAnnotation.h"

// The browser path says which entry is meant, and the scene path in the base class says where its
// children are drawn. A derived class must supply its code, and overrides SelectChildren if it has
// something to show.
class QVx3daRecordSelection : public VOxSelection
{
public:
    explicit QVx3daRecordSelection(const QExAbsPath& path);

    const JAxHierPath* GetHierPath(const std::type_info& type, bool allowDerived = true) override;
    // The scene path may still hold after the entry has lost its object, so both are asked.
    bool IsThere() const override { return GetObject() && VOxSelection::IsThere(); }
    using VOxSelection::IsEqual;
    bool IsEqual(const SmartPtr<ZOxSelection>& other) const override; // stands for the same entry
    // Never counts as a part of another selection, whatever is passed.
    bool IsComponentOf(const SmartPtr<ZOxSelection>&) const override { return false; }
    bool CanRename() const override { return true; }
    JAxResult Rename(const std::wstring& name, SmartPtr<ZOxChangeRequest>& request) override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    // Empty even when Draw shows children, so don't take it for the extent of what is seen.
    BBox BoundingBox() const override { return {}; }

protected:
    // Read from the entry at each call and not kept. Null when the path is no longer valid.
    TQuRef<KYxNode> GetObject() const; // of the entry
    // OnTarget writes this code into the target, and the table of generators must list the same
    // one.
    virtual KUx::ObjectTypeEnum GetObjectType() const = 0;
    // With this default nothing is drawn, as for QVx3daDrfSelection.
    virtual ZOxSelectionSet::List SelectChildren() const { return {}; } // what is drawn for it

    std::wstring GetNameInModel() const override;
    KUxPathedObject OnTarget() const override;

private:
    // The identity of the selection: IsEqual compares it, and GetObject starts from it.
    QExAbsPath m_browserPath;
};

// Its children are selections of annotations, made by the pick function of their kinds. It is the
// one record here that brings its own rule for deletion.
class QVx3daDatumCollectorSelection : public QVx3daRecordSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    static constexpr KUx::ObjectTypeEnum kObjectType = 0x502F700;

    using QVx3daRecordSelection::QVx3daRecordSelection;

    // Test the result before use, as SelectChildren does: the entry may have no object any more.
    TQuRef<ZEx3daDatumCollector> GetDatumCollector() const { return TQuRefCast<ZEx3daDatumCollector>(GetObject()); }
    // Opens the protected SelectChildren to others. Each call makes new selections, so compare
    // them with IsEqual and not by pointer.
    ZOxSelectionSet::List GetChildSelections() const { return SelectChildren(); } // of its datums
    bool CanDelete() const override;                                              // while its document is edited
    JAxResult Delete(SmartPtr<ZOxChangeRequest>& request) override;               // its datums stay
    static JAxSelection* GenerateFromTarget(KUxPathedObject target);

protected:
    KUx::ObjectTypeEnum GetObjectType() const override { return kObjectType; }
    ZOxSelectionSet::List SelectChildren() const override;
};

// Only the module that makes them can delete the following two.

class QVx3daDrfSelection : public QVx3daRecordSelection // a datum reference frame
{
    DECLARE_SELECTION(VOxSelection)

public:
    // Used by OnTarget through GetObjectType and by both rows of the generator table, so a change
    // here reaches both directions.
    static constexpr KUx::ObjectTypeEnum kObjectType = 0x502AF00;

    using QVx3daRecordSelection::QVx3daRecordSelection;

    static JAxSelection* GenerateFromTarget(KUxPathedObject target);

    // --- For other modules
    TQuRef<ZEx3daDRF> GetDRF() const { return TQuRefCast<ZEx3daDRF>(GetObject()); }

protected:
    KUx::ObjectTypeEnum GetObjectType() const override { return kObjectType; }
};

// Its children are selections of model faces, not of annotations, and take no part in the table of
// kinds.
class QVx3daToleranceFeatureSelection : public QVx3daRecordSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    static constexpr KUx::ObjectTypeEnum kObjectType = 0x5029900;

    using QVx3daRecordSelection::QVx3daRecordSelection;

    TQuRef<ZEx3daToleranceFeature> GetToleranceFeature() const
    {
        return TQuRefCast<ZEx3daToleranceFeature>(GetObject());
    }
    // Does the same as GenerateFromTarget of the other two records, under another name.
    static JAxSelection* CreateFromPathedObject(KUxPathedObject target);

protected:
    KUx::ObjectTypeEnum GetObjectType() const override { return kObjectType; }
    ZOxSelectionSet::List SelectChildren() const override; // its faces
};

class QVx3daDatumFilter : public VOxTypeFilterItem // admits datum collectors
{
public:
    using ESubType = uint32_t;

    // The base class gets the C++ type of the collector's selection, while Qualify goes by the
    // number in its record. Both must mean the same class.
    explicit QVx3daDatumFilter(ESubType subtype = 1)
        : VOxTypeFilterItem(typeid(QVx3daDatumCollectorSelection), subtype, true)
    {
    }

    using VOxTypeFilterItem::Qualify;
    bool Qualify(const SmartPtr<VOxSelection>& selection) override;
    using VOxTypeFilterItem::GetString;
    // Agrees with GetCount: index 0 is the only one that exists.
    bool GetString(int index, CString& /*text*/) override { return index == 0; }
    bool GetString(CString& /*text*/) override { return true; }
    size_t GetCount() override { return 1; }
};
