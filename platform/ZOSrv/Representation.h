// What a document is besides its model as it was made: its model states and its design views. They hang on the
// component as attributes.
#pragma once

#include "tqu/Value.h"

#include <string>

class ZOxSceneDoc;

class ZOxRepresentation : public TQuIDed
{
    TQU_META(ZOxRepresentation)

public:
    const std::wstring& GetName() const { return m_name; }
    void SetName(const std::wstring& name) { m_name = name; }

    // Grows with every change of any of them, in whatever document.
    static uint64_t GetChangeCount() { return s_changeCount; }

protected:
    ZOxRepresentation();

    void OnMemberChanged() override { ++s_changeCount; }
    void OnErased() override { ++s_changeCount; }
    void OnRestored() override { ++s_changeCount; }

private:
    static uint64_t s_changeCount;

    TQuValue<std::wstring> m_name{this, {}, "name"};
};

// A named way of looking at a document.
class ZOxDesignView : public ZOxRepresentation
{
    TQU_META(ZOxDesignView)

public:
    ZOxDesignView();

    static std::vector<TQuRef<ZOxDesignView>> GetAll(const ZOxSceneDoc& document);            // in their order
    static TQuRef<ZOxDesignView> Find(const ZOxSceneDoc& document, const std::wstring& name); // empty: there is none
    static TQuRef<ZOxDesignView> New(ZOxSceneDoc& document, const std::wstring& name);
};

// An alternative state of a design. The primary one, which every document has, isn't among them.
class ZOxModelState : public ZOxRepresentation
{
    TQU_META(ZOxModelState)

public:
    ZOxModelState();

    uint32_t GetRepID() const { return m_id; } // not that of the document's own representation
    bool IsActive() const { return m_isActive; }

    static std::vector<TQuRef<ZOxModelState>> GetAll(const ZOxSceneDoc& document);            // in their order
    static TQuRef<ZOxModelState> Find(const ZOxSceneDoc& document, const std::wstring& name); // empty: there is none
    static TQuRef<ZOxModelState> New(ZOxSceneDoc& document, const std::wstring& name);
    static void Activate(const ZOxSceneDoc& document, const TQuRef<ZOxModelState>& state); // empty: the primary one

    static std::wstring GetPrimaryName(const ZOxSceneDoc& document);
    static void RenamePrimary(ZOxSceneDoc& document, const std::wstring& name);

private:
    static TQuRef<ZOxModelState> FindPrimary(const ZOxSceneDoc& document); // only one with another name is saved

    TQuValue<uint32_t> m_id{this, 0, "id"};
    TQuValue<bool> m_isActive{this, false, "isActive"};
};
