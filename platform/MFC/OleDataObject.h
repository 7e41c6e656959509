// What another program, or this one, offers: on the clipboard, or while it is dragged.
#pragma once

#include "Windows/System/Clipboard.h"

#include <map>
#include <memory>

// What is offered without the clipboard.
class COleDataSource
{
public:
    using Data = std::map<UINT, std::vector<std::byte>>; // by format

    void CacheGlobalData(UINT format, HGLOBAL block); // takes it over

    const std::shared_ptr<Data>& GetData() const { return m_data; }

private:
    std::shared_ptr<Data> m_data = std::make_shared<Data>();
};

class COleDataObject
{
public:
    // Before these, and after Release, it offers nothing.
    void AttachClipboard() { m_isAttached = true; }
    void Attach(const COleDataSource& source) { m_source = source.GetData(); }

    bool IsDataAvailable(UINT format) const;
    HGLOBAL GetGlobalData(UINT format) const; // a copy, which the caller frees; null when there is none

private:
    bool m_isAttached = false; // to the clipboard
    std::shared_ptr<const COleDataSource::Data> m_source;
};
