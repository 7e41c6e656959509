// The base of everything that is selected in the scene: it knows the path on which it was picked, and where.
#pragma once

#include "KU/Selection.h"
#include "QE/AbsPath.h"
#include "VOData/ScenePath.h"
#include "Windows/Guid.h"

class VOxGraphicsContext;
class VOxManipulator;

// What a class of selections says of itself.
struct VOxSelectionRecord
{
    int32_t type;                  // its number, the same in every module
    uint32_t name = 0;             // the message that tells the user what is selected
    const wchar_t* word = nullptr; // what developers call it, where that is another word
    int rank = 0;                  // among candidates at the same distance, lower ones come first: VOxSelection::EClass
};

// A class of selections declares its record, and defines it in its source:
//     constinit const VOxSelectionRecord QIxEdgeSelection::kRecord{
//         .type = 362, .name = MSG_QV_EDGE, .word = L"edge", .rank = Curve};
// Its selections answer to the numbers of its bases too.
#define DECLARE_SELECTION(Base)                                                                                        \
public:                                                                                                                \
    static const VOxSelectionRecord kRecord;                                                                           \
    static int32_t SelectionTypeID()                                                                                   \
    {                                                                                                                  \
        return kRecord.type;                                                                                           \
    }                                                                                                                  \
    const VOxSelectionRecord& GetRecord() const override                                                               \
    {                                                                                                                  \
        return kRecord;                                                                                                \
    }                                                                                                                  \
    bool IsKindOf(int32_t type) const override                                                                         \
    {                                                                                                                  \
        return type == kRecord.type || Base::IsKindOf(type);                                                           \
    }

class VOxSelection : public ZOxSelection
{
public:
    // The rank of a selection, or of its manipulator, among candidates at the same distance. Lower ones come first.
    enum EClass : int
    {
        Unclassified = 0,
        Point = 1,
        Curve = 2,
        Face = 3,
        Body = 4,
        Annotation = 5,
    };

    static const VOxSelectionRecord kRecord;
    static int32_t SelectionTypeID() { return kRecord.type; }
    virtual const VOxSelectionRecord& GetRecord() const { return kRecord; }

    VOxSelection(const VOxScenePath& path, const PkGePoint3d& point);
    ~VOxSelection() override;

    // The browser path leads to the entry of the deepest scene node that has one.
    const JAxHierPath* GetHierPath(const std::type_info& type, bool allowDerived = true) override;
    bool IsEqual(const SmartPtr<ZOxSelection>& other) const override;
    bool IsComponentOf(const SmartPtr<ZOxSelection>& whole) const override;
    uint32_t HashKey() const override;
    PkGePoint3d ClosestPoint() const override { return m_point; } // in the coordinates of the picked node
    void SetClosestPoint(const PkGePoint3d& point) override { m_point = point; }
    bool IsThere() const override { return GetPath().IsEmpty() || GetPath().IsValid(); }
    std::wstring GetTypeName() const override;
    int32_t GetSelectionType() const override { return GetRecord().type; }
    bool IsKindOf(int32_t type) const override { return type == kRecord.type || ZOxSelection::IsKindOf(type); }
    std::vector<std::wstring> Dump_Name() const override; // what it is, and which one

    // The view's own filter when the selection was made in a view that shows only part of the scene.
    virtual JAxGUID SpecialDisplayFilter() const { return {}; }
    virtual VOxManipulator* GetManipulator() const { return m_manipulator.get(); } // what dragging it moves, or null

    // Selections of a class of its own compare what they stand for, and then this: the path and, unless it is excluded,
    // the manipulator.
    virtual bool IsEqual(const SmartPtr<VOxSelection>& other) const;
    virtual bool IsComponentOf(const SmartPtr<VOxSelection>& whole) const; // lies below it in the scene
    virtual bool ExcludeManipulatorFromIsEqual() const { return false; }

    virtual void Draw(VOxGraphicsContext* context, bool isPreview) = 0;
    virtual BBox BoundingBox() const; // in the coordinates of the scene: that of the last node, if nobody knows better

    virtual const VOxScenePath& GetPath() const { return m_path; }
    virtual const VOxScenePath& GetSelectedPath() const { return GetPath(); } // down to what was really hit
    virtual PkGeMatrix3d NetXform() const { return GetPath().NetXform(); }

    virtual int Classify() const { return GetRecord().rank; }
    virtual bool IsOnText() const { return false; } // which is seen over edges, or on something beside it
    virtual bool PreventsSelectOther(bool /*isFirst*/) const { return false; }
    virtual bool TriggersSelectOther() const { return true; }

    virtual void Reset() {}
    virtual void Rebuild() {}
    virtual void DrawDependencySelections(VOxGraphicsContext*) {}
    virtual void ReHash() {} // what the key depends on has changed

    void SetManipulator(std::shared_ptr<VOxManipulator> manipulator);
    void DestroyManipulator();

    // --- For other modules
    // Drawn with the depth of the scene and then faintly over it.
    void RenderUsingTwoPasses(bool twoPasses) { m_twoPasses = twoPasses; }

protected:
    virtual std::wstring GetNameInModel() const { return {}; } // which one it is

    // The path of the entry that stands for the object, or null.
    const QExAbsPath* FindBrowserPath(const TQuRefBase& object);

    VOxScenePath m_path;

private:
    QExAbsPath m_browserPath; // that was asked for last
    PkGePoint3d m_point;
    std::shared_ptr<VOxManipulator> m_manipulator;
    bool m_twoPasses = false;
};

// Selections of what the user may put into folders of the browser answer this too.
class IQVxCanBeInUserFolderSelection
{
public:
    virtual ~IQVxCanBeInUserFolderSelection() = default;
    virtual bool AllowInFolder() const = 0;
};

// The same selection as a scene selection, or null.
SmartPtr<VOxSelection> VOxToSceneSelection(const SmartPtr<ZOxSelection>& selection);
