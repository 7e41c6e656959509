// What a command gives away: into the clipboard, or where the user drops it.
#pragma once

#include "KU/SelectionSet.h"
#include "MFC/OleDataObject.h"

#include <memory>

class ZOxSourceObject
{
public:
    enum EOperation : uint32_t
    {
        Copy = 4,
        Drag = 16,
        CopyWithoutClipboard = 0x80, // only tells whether there is something to copy
    };
    enum EDropEffect : uint32_t
    {
        DropCopy = 1,
        DropMove = 2,
    };

    ZOxSourceObject(SmartPtr<ZOxSelectionSet> selections, uint32_t operation)
        : m_selections(std::move(selections)), m_operation(operation)
    {
    }

    const SmartPtr<ZOxSelectionSet>& GetSelectionSet() const { return m_selections; }
    uint32_t GetOperation() const { return m_operation; }

    bool IsPopulated() const { return m_isPopulated; }
    void SetIsPopulated(bool isPopulated) { m_isPopulated = isPopulated; }

    // The data for the clipboard, which the object frees, and in which format it is.
    HGLOBAL GetHGlobal() const { return m_memory.get(); }
    void SetHGlobal(HGLOBAL memory) { m_memory.reset(memory); }
    UINT GetClipboardFormat() const { return m_format; }
    void SetClipboardFormat(UINT format) { m_format = format; }
    COleDataObject MakeDataObject(); // for whoever drops it; this one has no data any more
    uint32_t GetDropEffect() const { return m_dropEffect; }
    void SetDropEffect(uint32_t effect) { m_dropEffect = effect; }

private:
    struct Free
    {
        void operator()(HGLOBAL memory) const { GlobalFree(memory); }
    };

    SmartPtr<ZOxSelectionSet> m_selections;
    uint32_t m_operation;
    bool m_isPopulated = false;
    std::unique_ptr<std::remove_pointer_t<HGLOBAL>, Free> m_memory;
    UINT m_format = 0;
    uint32_t m_dropEffect = 0;
};

inline COleDataObject ZOxSourceObject::MakeDataObject()
{
    COleDataSource source;
    if (m_memory)
        source.CacheGlobalData(m_format, m_memory.release());
    COleDataObject data;
    data.Attach(source);
    return data;
}
