// Editing a document in the views of another one that shows it: a part inside its assembly.
#pragma once

#include "VOData/ScenePath.h"

class ZOxSceneDoc;

class ZOxInPlaceEditor
{
public:
    explicit ZOxInPlaceEditor(ZOxSceneDoc* container) : m_container(container) {}
    ZOxInPlaceEditor(const ZOxInPlaceEditor&) = delete;
    ZOxInPlaceEditor& operator=(const ZOxInPlaceEditor&) = delete;

    void Connect(ZOxSceneDoc* server, VOxScenePath path); // the path to the occurrence that is edited
    void Disconnect();
    bool IsConnected() const { return m_server != nullptr; }
    ZOxSceneDoc* GetServerDocument() const { return m_server; } // null when not connected
    const VOxScenePath& GetScenePath() const { return m_path; }

private:
    ZOxSceneDoc* m_container;
    ZOxSceneDoc* m_server = nullptr;
    VOxScenePath m_path;
};
