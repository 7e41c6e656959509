// Selections of whole components of an assembly, each in one of the places where it stands.
#pragma once

#include "KU/SelectionSet.h"
#include "QvSrv/Selection/Assembly/DocSelection.h"
#include "QvSrv/Selection/PatientUtil.h"
#include "tqu/Interface.h"

class WOxOccurrenceSelection : public QVxDocSelection, public IQVxCanBeInUserFolderSelection
{
    DECLARE_SELECTION(QVxDocSelection)

public:
    // The path ends with the node of the component instance, and the other one with what was picked of it, if not all.
    WOxOccurrenceSelection(const VOxScenePath& path, const PkGePoint3d& point, const VOxScenePath& picked = {});

    TQuRef<KYxComponentInstance> GetInstance() const;

    const VOxScenePath& GetSelectedPath() const override { return m_picked.IsEmpty() ? GetPath() : m_picked; }
    bool AllowInFolder() const override { return bool(GetInstance()); }
    bool AllowSorterToDistinguishEqualSelections() const override { return true; } // the nearest of its hits counts
    bool IsHealthy() const override { return QVxPatientUtil::IsHealthy(GetInstance()); }
    TQuRef<TQuIDed> GetPatient() const override { return GetInstance(); }
    bool CanActivateViaBrowser() const override { return true; } // a double click edits it in its place
    bool CanDelete() const override;                             // only what stands in the assembly that the user edits
    JAxResult Delete(SmartPtr<ZOxChangeRequest>& request) override;
    void SetTypes() override; // only what stands in the assembly that the user edits is a component of it

protected:
    std::wstring GetNameInModel() const override;

private:
    VOxScenePath m_picked;
};

// For those who don't know the class.
class QOxOccurrenceSelectionUtil : public QOxStaticInterface
{
public:
    virtual bool IsOccurrence(const SmartPtr<ZOxSelection>& selection) const = 0;
    virtual bool IsRoot(const SmartPtr<ZOxSelection>& selection) const = 0; // the document that a view shows
    // The component in which the path ends, or to which what it ends with belongs. Null in a part, and for what belongs
    // to the assembly itself.
    virtual SmartPtr<VOxSelection> MakeOccurrenceSelection(const VOxScenePath& path,
                                                           const PkGePoint3d& point = {}) const = 0;
    virtual bool GetOccurrencePath(const SmartPtr<ZOxSelection>& selection, KYxOccurrencePath& path) const = 0;
    // All components that stand in the selected component or document, at any depth, except suppressed ones.
    virtual ZOxSelectionSet::List GetOccurrencesIn(const SmartPtr<ZOxSelection>& selection) const = 0;
    // Those in which the selected component stands itself, and the document that holds them all.
    virtual ZOxSelectionSet::List GetOccurrencesAround(const SmartPtr<ZOxSelection>& selection) const = 0;
};
constexpr JAxGUID JAxGuidForQOxOccurrenceSelectionUtil = JAxGUID::FromName("QOxOccurrenceSelectionUtil");
