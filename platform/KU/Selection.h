// What a pick becomes: a counted object that stands for one thing of a document and can be compared, drawn and undone.
#pragma once

#include "JAx/Result.h"
#include "KU/PathedObject.h"
#include "Windows/SmartPtr.h"
#include "pkge232/Geometry3d.h"
#include "tqu/DumpObj.h"

#include <string>
#include <typeinfo>

class ZExLayerStyleAbstract;
class ZExStyleWrapper;
class ZOxChangeRequest;

class JAxSelection : public CountedObj
{
public:
    // Makes the selection that stands for the object in its document; null when no module knows one.
    static SmartPtr<JAxSelection> Generate(const KUxPathedObject& object);

    KUxPathedObject Target() const { return OnTarget(); } // what is selected; empty when it can't be named

protected:
    virtual KUxPathedObject OnTarget() const { return {}; }
};

class ZOxSelection : public JAxSelection, public IDumpObj
{
public:
    // The path of the asked kind (the type of VOxScenePath or QExAbsPath), or null. Made when needed, if that is
    // allowed.
    virtual const JAxHierPath* GetHierPath(const std::type_info& /*type*/, bool /*allowDerived*/ = true)
    {
        return nullptr;
    }
    virtual std::vector<const JAxHierPath*> GetAllHierPaths(const std::type_info& type);

    virtual bool CanDelete() const { return false; }
    virtual bool CanRename() const { return false; }

    // Equal selections stand for the same thing. A set holds such a thing once.
    virtual bool IsEqual(const SmartPtr<ZOxSelection>& other) const { return other == this; }
    // Whether a pick may replace an equal one that ranks behind it, for instance one without a drag handle.
    virtual bool AllowSorterToDistinguishEqualSelections() const { return false; }
    virtual bool IsComponentOf(const SmartPtr<ZOxSelection>& /*whole*/) const { return false; }

    // These make the request that does it. Success without a request: there is nothing to do.
    virtual JAxResult Delete(SmartPtr<ZOxChangeRequest>& /*request*/) { return JAxResult::Ok(); }
    virtual JAxResult Rename(const std::wstring& /*name*/, SmartPtr<ZOxChangeRequest>& /*request*/)
    {
        return JAxResult::Ok();
    }

    virtual JAxResult GetStyle(SmartPtr<ZExStyleWrapper>& /*style*/) const { return JAxResult::Ok(); }
    virtual JAxResult SetStyle(const SmartPtr<ZExStyleWrapper>& /*style*/) { return JAxResult::Ok(); }
    virtual JAxResult GetLayer(SmartPtr<ZExLayerStyleAbstract>& /*layer*/) const { return JAxResult::Ok(); }
    virtual JAxResult SetLayer(const SmartPtr<ZExLayerStyleAbstract>& /*layer*/) { return JAxResult::Ok(); }

    // Whether what it names is still there. Undo or work in another window may have taken it away.
    virtual bool IsThere() const { return true; }
    virtual bool IsHealthy() const { return true; }
    virtual TQuRef<TQuIDed> GetPatient() const { return {}; } // the model object whose health is meant

    // The same for equal selections. 0: compare with everything.
    virtual uint32_t HashKey() const { return 0; }

    virtual PkGePoint3d ClosestPoint() const { return {}; } // where it was picked; the origin when that isn't known
    virtual void SetClosestPoint(const PkGePoint3d& /*point*/) {}
    virtual PkGePoint3d PositionForSelectionTag() const { return ClosestPoint(); }

    // Every class has a type number; it answers to that of its bases too.
    virtual std::wstring GetTypeName() const = 0;
    virtual int32_t GetSelectionType() const = 0;
    virtual bool IsKindOf(int32_t type) const { return type == GetSelectionType(); }
    template <class... Selections> bool IsA() const { return (IsKindOf(Selections::SelectionTypeID()) || ...); }

    virtual bool CanActivateViaBrowser() const { return false; }

    // Something of the running command, such as a drag handle: it takes clicks but never enters a selection.
    bool IsModifier() const { return m_isModifier; }
    void IsModifier(bool modifier) { m_isModifier = modifier; }

    // While the mouse moves fast, candidates are shown as boxes.
    bool IsDisplayedAsBoundingBox() const { return m_displayAsBoundingBox; }
    void SetDisplayAsBoundingBox(bool box) { m_displayAsBoundingBox = box; }

    static std::wstring GetTypeNameString(uint32_t message); // a message of the catalogue

protected:
    ZOxSelection() = default;
    ZOxSelection(const ZOxSelection&) = default;
    ZOxSelection& operator=(const ZOxSelection&) = default;

private:
    bool m_isModifier = false;
    bool m_displayAsBoundingBox = false;
};
