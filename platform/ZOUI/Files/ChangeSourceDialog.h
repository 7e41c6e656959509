// Asks the user for another source of a linked object. Nothing changes yet: whoever shows the dialog does that, in a
// step that can be undone.
#pragma once

#include "Windows/System/HResult.h"

#include <cstdint>
#include <string>

class ZOxOleClientItem;
class ZOxSceneDoc;

// What the dialog asks about the links of a document. They are counted from 1, in the order of its items.
class COleUILinkInfo
{
public:
    explicit COleUILinkInfo(ZOxSceneDoc* document) : m_document(document) {}
    COleUILinkInfo(const COleUILinkInfo&) = delete;
    virtual ~COleUILinkInfo() = default;

    uint32_t GetLinkNumber(const ZOxOleClientItem* item) const; // 0: the document doesn't have it

    // An error refuses the source.
    virtual HRESULT SetLinkSource(uint32_t link, const std::wstring& displayName);
    const std::wstring& GetLinkSource() const { return m_source; } // the one that was accepted last

protected:
    ZOxOleClientItem* GetItem(uint32_t link) const; // null when there is none

private:
    ZOxSceneDoc* m_document;
    std::wstring m_source;
};

class COleChangeSourceDialog
{
public:
    explicit COleChangeSourceDialog(const ZOxOleClientItem* item) : m_item(item) {}
    COleChangeSourceDialog(const COleChangeSourceDialog&) = delete;
    virtual ~COleChangeSourceDialog() = default;

    intptr_t DoModal(); // IDOK or IDCANCEL
    const std::wstring& GetPathName() const { return m_links->GetLinkSource(); }

protected:
    COleUILinkInfo* m_links = nullptr; // not owned

private:
    const ZOxOleClientItem* m_item;
};
