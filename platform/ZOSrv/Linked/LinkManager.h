// Watches the files to which a document's items are linked.
#pragma once

#include <cstdint>
#include <map>
#include <string>

class ZOxOleClientItem;
class ZOxSceneDoc;

struct ZOxLinkInfo
{
    std::wstring source; // the file, as the item named it when it was last looked at
    bool isMonitored = false;
    bool hasChanged = false; // since then; the item still shows the old one
};

class ZOxLinkManager
{
public:
    explicit ZOxLinkManager(ZOxSceneDoc* document) : m_document(document) {}

    // What is known of the item's link. Null for items that aren't linked, or were removed.
    const ZOxLinkInfo* GetLinkInfo(uint32_t itemNumber);

    void StartMonitor(const ZOxOleClientItem& item, bool hasChanged);
    void OnChangedID(uint32_t itemNumber, bool hasChanged); // whoever shows the item shows it anew

    // Shows the pictures anew whose files another program has changed. That is no step of the user's.
    void UpdateLinks();
    static void UpdateAllLinks(); // of all open documents

private:
    ZOxSceneDoc* m_document;
    std::map<uint32_t, ZOxLinkInfo> m_links; // by the numbers of the items
};
