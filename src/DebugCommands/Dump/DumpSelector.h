// A selector shows one object of a dump in the view. Each kind of object has its own way.
#pragma once

#include "KU/Selection.h"
#include "QvSrv/PkGeVisualizer.h"
#include "VOData/ScenePath.h"
#include "ky/Assembly/OccurrencePath.h"
#include "tqu/DumpRef.h"

#include <memory>

class QVxDumpSelectManager;

// Where an object of a dump is seen: it may belong to a component that stands in several places.
struct QVxDumpPlace
{
    KYxOccurrencePath occurrence; // down to the component, in the assembly that the view shows
    VOxScenePath component;       // the same through the scene
    VOxScenePath scene;           // of an object of the scene: the nodes above its row, and its own
};

class QVxDumpSelector
{
public:
    QVxDumpSelector() = default;
    QVxDumpSelector(const QVxDumpSelector&) = delete;
    QVxDumpSelector& operator=(const QVxDumpSelector&) = delete;
    virtual ~QVxDumpSelector() = default;

    void Attach(QVxDumpSelectManager& manager, const TQuDumpRef& object, const QVxDumpPlace& place, uint16_t set);
    const TQuDumpRef& GetObject() const { return m_object; } // empty once it is gone
    uint16_t GetSet() const { return m_set; }

    virtual void Clear(); // nothing is seen any more
    virtual void Prepare() {}
    // One of these shows the object, depending on whether the user wants coordinates.
    virtual void Highlight() {}
    virtual void HighlightWithCoordinates() { Highlight(); }
    virtual void DrawCoordinates() {}

protected:
    virtual uint16_t GetShownSet() const { return m_set; } // in whose colour the object is seen
    QVxDumpSelectManager& GetManager() const { return *m_manager; }
    const QVxDumpPlace& GetPlace() const { return m_place; }
    PkGeMatrix3d ItemTransform() const { return m_place.occurrence.EffectiveTransform(); }

    void Select(const SmartPtr<ZOxSelection>& selection); // in the colour of the set
    void ShowGeometry(const PkGeEntity3d& geometry);
    void ShowLabel(std::wstring_view caption, const PkGePoint3d& point); // with the coordinates of the point
    void ShowText(const std::wstring& text, const PkGePoint3d& point);
    // The numbers in the units of the document, and if the user wants that as the model has them.
    std::wstring FormatCoordinates(std::wstring_view caption, std::initializer_list<double> coordinates) const;

    QVxPkGeVisualizer m_visualizer;

private:
    QVxDumpSelectManager* m_manager = nullptr;
    TQuDumpRef m_object;
    QVxDumpPlace m_place;
    uint16_t m_set = 0;
    std::vector<SmartPtr<ZOxSelection>> m_selections;
};

// Shows other objects in place of its own. They are found anew each time.
class QVxDumpComplexSelector : public QVxDumpSelector
{
public:
    using FindObjects = std::vector<TQuDumpRef> (*)(const TQuDumpRef& object);

    explicit QVxDumpComplexSelector(FindObjects findObjects) : m_findObjects(findObjects) {}

    void Clear() override;
    void Prepare() override;
    void Highlight() override;
    void HighlightWithCoordinates() override;
    void DrawCoordinates() override;

private:
    const FindObjects m_findObjects;
    std::vector<std::unique_ptr<QVxDumpSelector>> m_children;
};
