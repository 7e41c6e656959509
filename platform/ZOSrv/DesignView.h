// Design views: named ways of looking at a document.
#pragma once

#include "tqu/Value.h"

#include <string>

class TQuDatabase;
class ZOxDesignViewManager;

class ZOxDesignView : public TQuIDed
{
    TQU_META(ZOxDesignView)

public:
    ZOxDesignView();

    const std::wstring& GetName() const { return m_name; }
    void SetName(const std::wstring& name) { m_name = name; }

protected:
    void OnMemberChanged() override { Changed(); }
    void OnErased() override { Changed(); }
    void OnRestored() override { Changed(); }

private:
    friend class ZOxDesignViewManager;

    void Changed();

    ZOxDesignViewManager* m_manager = nullptr;
    TQuValue<std::wstring> m_name{this, {}, "name"};
};

// Those of a document.
class ZOxDesignViewManager
{
public:
    explicit ZOxDesignViewManager(TQuDatabase& database) : m_database(database) {}
    ZOxDesignViewManager(const ZOxDesignViewManager&) = delete;
    ZOxDesignViewManager& operator=(const ZOxDesignViewManager&) = delete;
    ~ZOxDesignViewManager();

    TQuRef<ZOxDesignView> New(const std::wstring& name);
    void Add(ZOxDesignView& view); // one that was loaded
    std::vector<TQuRef<ZOxDesignView>> GetDesignViews() const;
    TQuRef<ZOxDesignView> Find(const std::wstring& name) const; // empty when none has the name

    uint32_t GetChangeCount() const { return m_changeCount; } // grows with every change of any of them

private:
    friend class ZOxDesignView;

    TQuDatabase& m_database;
    std::vector<TQuRef<ZOxDesignView>> m_views; // with deleted ones, which may come back
    uint32_t m_changeCount = 0;
};
