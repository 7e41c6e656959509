// The selectors of the various kinds of objects.
#pragma once

#include "DebugCommands/Dump/DumpSelector.h"
#include "Vy-Qoj/Entity.h"

class KYxBody;

// Shows an object of the model as a click on it in the model browser does.
class QVxDumpKYxNodeSelector : public QVxDumpSelector
{
public:
    void Highlight() override { SelectObject(); }

    // Null when clicks can't select it.
    static SmartPtr<ZOxSelection> MakeSelection(const TQuRef<TQuIDed>& object, const VOxScenePath& component);

protected:
    bool SelectObject(); // false: clicks can't select such an object
};

class QVxDumpKYxComponentInstanceSelector : public QVxDumpKYxNodeSelector
{
public:
    void HighlightWithCoordinates() override; // with the box around it
    void DrawCoordinates() override;
};

// A work feature, or what is drawn in a space sketch.
class QVxDumpKYxGeometry3Selector : public QVxDumpKYxNodeSelector
{
public:
    void Highlight() override;
    void DrawCoordinates() override;
};

// What is drawn in a plane sketch.
class QVxDumpKYxGeometry2Selector : public QVxDumpSelector
{
public:
    void Highlight() override;
    void DrawCoordinates() override;

private:
    void ShowPoint(std::wstring_view caption, const TQuRef<class KYxPoint2>& point);
};

class QVxDumpKYxPictureSelector : public QVxDumpSelector
{
public:
    void Highlight() override; // as its frame
};

// Faces, edges and vertices: as they are selected while the body has them, otherwise as they were.
class QVxDumpVYxENTITYSelector : public QVxDumpSelector
{
public:
    struct Entities
    {
        TQuRef<KYxBody> body;
        std::vector<VYxENTITY> entities;
        KYxOccurrencePath path = {}; // to the component of an assembly that has the body
    };
    using FindEntities = Entities (*)(const TQuDumpRef& object);

    explicit QVxDumpVYxENTITYSelector(FindEntities findEntities) : m_findEntities(findEntities) {}

    void Highlight() override;

protected:
    uint16_t GetShownSet() const override { return 0; } // always like what is primary

private:
    const FindEntities m_findEntities;
};

class QVxDumpVOxSceneNodeSelector : public QVxDumpSelector
{
public:
    void Clear() override;
    void Highlight() override;
    void HighlightWithCoordinates() override; // with the box around it
};

class QVxDumpVOxDLItemSelector : public QVxDumpSelector
{
public:
    void Clear() override;
    void Highlight() override;
};

class QVxDumpVOxDLPointSelector : public QVxDumpSelector
{
public:
    void Highlight() override;
};
