// Select Other, as the selector asks for it: the list of everything that a pick found at one place. What shows the list
// registers itself here.
#pragma once

#include "Jo/Camera.h"
#include "KU/SelectionSet.h"
#include "tqu/Notifier.h"

#include <memory>

class CWnd;
class VOxSceneView;
class ZOxSelectAdjustor;
class ZOxSelectionFilter;
class ZOxSelectSorter;

// How the pick was made, so that it can be made again for more candidates.
struct QVxAnotherPickContext
{
    QVxAnotherPickContext() = default;
    QVxAnotherPickContext(VOxSceneView* view, const PkGePoint3d& point); // with the camera as it is now

    VOxSceneView* view = nullptr;
    PkGePoint3d point;
    ZOxSelectionFilter* filter = nullptr;
    ZOxSelectSorter* sorter = nullptr;
    std::shared_ptr<ZOxSelectAdjustor> adjustor;
    JOxWorldCamera camera{2.0, 2.0};
    TQuSubject state; // in whose name observers are told of each new first candidate; none: they aren't told

    void Pick(const SmartPtr<ZOxSelectionSet>& candidates, uint32_t depth) const; // the nearest ones, up to this number
};

class QVxSelectOther
{
public:
    static QVxSelectOther& Get();

    // The window hears YUX_CHANGE_NOTIFY of each preview and of the choice.
    // `previewsSecond`: the user asks for another one than the first, and sees the second at once.
    // `keepsButton`: choosing releases no mouse button over the view.
    virtual void Show(SmartPtr<ZOxSelectionSet> candidates, CWnd* notifyView, bool previewsSecond, bool keepsButton,
                      const QVxAnotherPickContext& pick) = 0;
    virtual void CloseAll() = 0;
    // A list that has opened by itself leaves the keyboard where it was, until the user turns to it: whoever has that
    // asks it about each key first. False: the key isn't its own.
    virtual bool TakeKey(int key) = 0;
    virtual bool IsActive() const = 0;

protected:
    QVxSelectOther();
    ~QVxSelectOther() = default;
};
