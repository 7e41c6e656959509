// Sorters for commands that are about one kind of object: where candidates compete, that kind comes first.
#pragma once

#include "Scene/Selector/SelectSorter.h"

class QVxFaceTasksSelectSorter : public QVxSelectSorter
{
public:
    using QVxSelectSorter::QVxSelectSorter;

    void Sort(SmartPtr<ZOxSelectionSet> candidates) override;
    bool Compare(const SmartPtr<ZOxSelection>& a, const SmartPtr<ZOxSelection>& b) const override;
};

class QVxFeatureTasksSelectSorter : public QVxSelectSorter
{
public:
    using QVxSelectSorter::QVxSelectSorter;

    void Sort(SmartPtr<ZOxSelectionSet> candidates) override;
    bool Compare(const SmartPtr<ZOxSelection>& a, const SmartPtr<ZOxSelection>& b) const override;
};

class QVxAnnotationTasksSelectSorter : public QVxSelectSorter
{
public:
    using QVxSelectSorter::QVxSelectSorter;

    void Sort(SmartPtr<ZOxSelectionSet> candidates) override;
};

// Nothing competes with bodies and wires.
class QVxBodyTasksSelectSorter : public QVxSelectSorter // for other modules
{
public:
    using QVxSelectSorter::QVxSelectSorter;
};

class QVxWireTasksSelectSorter : public QVxSelectSorter
{
public:
    using QVxSelectSorter::QVxSelectSorter;
};

class QVxAMComponentSelectSorter : public QVxSelectSorter
{
public:
    using QVxSelectSorter::QVxSelectSorter;

    bool Compare(const SmartPtr<ZOxSelection>& a, const SmartPtr<ZOxSelection>& b) const override;
};

// The user says which kinds come first.
class QVxSelectionPreferencesTasksSelectSorter : public QVxSelectSorter
{
public:
    enum EPreference : int32_t
    {
        BurnThroughGraphics = 0x3006100,
        Bodies = 0x4002730,
        BodiesOfAssembly = 0x40027A0,
        Faces = 0x4002930,
        FacesOfAssembly = 0x40029A0,
        Edges = 0x4002C30,
        EdgesOfAssembly = 0x4002CA0,
    };

    using QVxSelectSorter::QVxSelectSorter;

    void SetSelectPreference(const std::vector<int32_t>& preferences) { m_preferences = preferences; }
    bool Compare(const SmartPtr<ZOxSelection>& a, const SmartPtr<ZOxSelection>& b) const override;

private:
    std::vector<int32_t> m_preferences; // the most important one first
};
