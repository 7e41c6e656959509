// What drawing in a sketch makes of the candidates of a pick.
#pragma once

#include "KU/SelectAdjustor.h"
#include "Scene/Selector/SelectSorter.h"

class ZOxSceneDoc;

// Sketches come before all else, and the one that is being edited before others.
class QVxSketchTasksSelectSorter : public QVxSelectSorter
{
public:
    explicit QVxSketchTasksSelectSorter(ZOxSceneDoc* document) : m_document(document) {} // whose sketch is edited

    void Sort(SmartPtr<ZOxSelectionSet> candidates) override;
    bool Compare(const SmartPtr<ZOxSelection>& a, const SmartPtr<ZOxSelection>& b) const override;

private:
    void PutEditedFirst(const SmartPtr<ZOxSelectionSet>& candidates) const;

    ZOxSceneDoc* m_document;
};

// Offers what a candidate belongs to or is held by, too: the frame of a picture, the outline that was projected.
class QVxSketchTaskAdjustor : public ZOxSelectAdjustor
{
public:
    void Adjust(SmartPtr<ZOxSelectionSet> candidates) override;
};
