// Selections of design views and of their folder in the model browser.
#pragma once

#include "KU/FilterItem.h"
#include "KU/PathedObject.h"
#include "Scene/Special/Browser/BrowserSelection.h"
#include "ZOSrv/Representation.h"

class QVxViewRepFolderSelection : public QVxBrowserSelection
{
public:
    explicit QVxViewRepFolderSelection(const QExAbsPath& path);
    static int32_t SelectionTypeID() { return 651; }
};

class QVxViewRepFolderFilter : public ZOxTypeFilterItem
{
public:
    QVxViewRepFolderFilter();

    bool Qualify(const SmartPtr<ZOxSelection>& selection) override; // also while it is switched off
};

class QVxViewRepSelection : public QVxBrowserSelection
{
public:
    enum EFlag : uint32_t
    {
        System = 0x1, // the user can neither delete nor rename it
    };

    QVxViewRepSelection(const TQuRef<ZOxDesignView>& view, const std::wstring& name, const QExAbsPath& path);
    static int32_t SelectionTypeID() { return 652; }
    static JAxSelection* GenerateFromTarget(KUxPathedObject object);

    const std::wstring& GetName() const { return m_name; }
    virtual TQuRef<ZOxDesignView> ViewRep() const { return m_view; } // empty when only the name is known

    void SetFlag(uint32_t flags) { m_flags |= flags; }
    bool IsFlagOn(uint32_t flags) const { return m_flags & flags; } // any of them
    bool IsSystem() const { return IsFlagOn(System); }

    virtual bool CanActivate() const { return true; }
    virtual JAxResult Activate(SmartPtr<ZOxChangeRequest>&) { return {}; }

    bool CanDelete() const override;
    bool CanRename() const override { return CanDelete(); }
    bool IsEqual(const SmartPtr<ZOxSelection>& other) const override;
    JAxResult Delete(SmartPtr<ZOxChangeRequest>& request) override;
    JAxResult Rename(const std::wstring& name, SmartPtr<ZOxChangeRequest>& request) override;

    // --- For other modules
    uint32_t GetFlags() const { return m_flags; }
    void SetFlags(uint32_t flags) { m_flags = flags; }
    void UnsetFlag(uint32_t flags) { m_flags &= ~flags; }
    void ClearFlags() { m_flags = 0; }
    // What commands note while they work with it.
    void SetTransientState(uint32_t state) { m_transientState |= state; }
    void UnsetTransientState(uint32_t state) { m_transientState &= ~state; }
    bool IsTransientFlagOn(uint32_t state) const { return m_transientState & state; } // any of them

protected:
    KUxPathedObject OnTarget() const override;

private:
    TQuRef<ZOxDesignView> m_view;
    std::wstring m_name;
    uint32_t m_flags = 0;
    uint32_t m_transientState = 0;
};
