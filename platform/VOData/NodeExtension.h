// What other modules add to the scene nodes of a class: how they are picked, and what else the class asks for.
#pragma once

#include <cstdint>

class TQuMetaType;
class VOxDisplayListNode;
class VOxSceneNode;
class VOxSelectionContextBase;

// An extension is a static object. It serves the nodes of its type and, where these have none of their own, those of
// the types derived from it. The last one that was made counts, until it is destroyed; so a module can build on the
// extension of another. A node class that asks for more derives a class of its own from this one.
class VOxNodeExtension
{
public:
    explicit VOxNodeExtension(const TQuMetaType* nodeType);
    VOxNodeExtension(const VOxNodeExtension&) = delete;
    VOxNodeExtension& operator=(const VOxNodeExtension&) = delete;
    virtual ~VOxNodeExtension();

    static VOxNodeExtension* Find(const VOxSceneNode& node); // null when nobody extends its class

    virtual void OnInitialize(VOxSceneNode&) {}      // the node has come into the scene
    virtual void SetSelector(VOxDisplayListNode&) {} // the node is picked for the first time and has no selector
    // Runs the whole selection of the node. False leaves it to the node and its selector.
    virtual bool Select(VOxSceneNode&, VOxSelectionContextBase*) { return false; }

private:
    const TQuMetaType* m_nodeType;
};
