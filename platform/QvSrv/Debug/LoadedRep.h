// The open documents as developers see them: what each file holds, what is loaded of that, and what refers to what.
// All these objects lead to the model and can be kept: they know when it is gone.
#pragma once

#include "ZOSrv/Changes/Notifications.h"
#include "ZOSrv/Representation.h"
#include "ky/Assembly/OccurrencePath.h"
#include "tqu/RepDocument.h"

#include <memory>

class KUxXmlElement;
class YAZxComponent;
class YAZxInstance;
class ZOxSceneDocDump;

// A design view of a component.
class YAZxState : public YAZxNotificationParticipantInterface
{
public:
    // Says in which of its own views a component is seen in this one.
    class StateRef
    {
    public:
        explicit StateRef(const TQuRef<class ZOxStateReference>& reference) : m_reference(reference) {}

        bool IsGone() const { return !m_reference; }
        const std::wstring& Name() const;
        TQuRef<KYxComponentInstance> Instance() const;
        TQuRef<ZOxDesignView> Owner() const;
        std::optional<YAZxState> RefdState() const; // empty: the component isn't loaded, or has no such view
        std::optional<YAZxNotificationRecord> RefdNotificationRecord() const;

    private:
        TQuRef<ZOxStateReference> m_reference;
    };

    explicit YAZxState(const TQuRef<ZOxDesignView>& view) : m_view(view) {}

    bool IsGone() const { return !m_view; }
    const std::wstring& Name() const { return m_view->GetName(); }
    std::wstring ClientName() const { return m_view->GetMeta()->GetName(); } // whose state it is
    bool IsSystem() const { return m_view->IsTransient(); }
    std::vector<StateRef> StateRefs() const;
    void AddStateRef(const TQuRef<KYxComponentInstance>& instance, const std::wstring& name);

    YAZxNotificationRecord Notfn_NotificationRecord() const; // it changes with its component
    std::optional<YAZxNotificationRecord> GetCachedPropagationRecord() const override { return {}; }
    std::optional<YAZxNotificationRecord> GetCachedReactionRecord() const override { return {}; }

private:
    TQuRef<ZOxDesignView> m_view;
};
using YAZxStateRef = YAZxState::StateRef;

class YAZxComponent
{
public:
    explicit YAZxComponent(const TQuRef<KYxComponent>& component) : m_component(component) {}

    std::vector<YAZxInstance> Instances() const;
    std::vector<YAZxState> States() const;
    std::vector<KYxOccurrencePath> ActiveOccurrences() const; // that aren't suppressed, each before those in it
    YAZxNotificationRecord Notfn_NotificationRecord() const;

private:
    TQuRef<KYxComponent> m_component;
};

class YAZxInstance : public YAZxNotificationParticipantInterface
{
public:
    explicit YAZxInstance(const TQuRef<KYxComponentInstance>& instance) : m_instance(instance) {}

    bool IsGone() const { return !m_instance; }
    const TQuRef<KYxComponentInstance>& Get() const { return m_instance; }
    const std::wstring& Name() const { return m_instance->GetName(); }
    uint32_t Id() const { return m_instance->GetId(); }
    uint32_t NameSuffix() const; // 2 for "Plate:2", 0 without one
    std::optional<YAZxComponent> RefdComponent() const;
    std::wstring RefdRepName() const; // empty when the file is missing
    bool IsInstanceToFactory() const;
    bool IsInstanceToMember() const;
    bool Suppressed() const { return m_instance->IsSuppressed(); }
    bool Overridden() const { return !m_instance->GetModelState().empty(); } // it isn't shown as the file has it

    std::vector<YAZxStateRef> RefdStates() const; // in which it is seen, in the views of its assembly
    std::vector<YAZxState> RefingStates() const;  // those views

    std::optional<YAZxNotificationRecord> Notfn_RefdNotificationRecord() const;
    std::optional<YAZxNotificationRecord> GetCachedPropagationRecord() const override;
    std::optional<YAZxNotificationRecord> GetCachedReactionRecord() const override;

    // --- Ownership of what it shows
    bool IsSaveUnitOwner() const { return m_instance->GetOwnership() == KYxComponentInstance::SaveUnitOwnership; }
    bool IsExclusiveOwner() const { return m_instance->GetOwnership() == KYxComponentInstance::ExclusiveOwnership; }
    JAxResult SetOwnership(KYxComponentInstance::EOwnership ownership) const;
    JAxResult ClearOwnership() const { return SetOwnership(KYxComponentInstance::NoOwnership); }

    // --- Changes that are no undo steps
    JAxResult Rename(const std::wstring& name) const;
    JAxResult Suppress(bool isSuppressed) const;

private:
    std::optional<YAZxNotificationRecord> MakeRecord(const std::optional<YAZxChangeCounts>& counts) const;

    TQuRef<KYxComponentInstance> m_instance;
};

class YAZxLoadedRep;

class YAZxLoadedDocument
{
public:
    explicit YAZxLoadedDocument(const ZOxSceneDoc& document);

    static std::vector<YAZxLoadedDocument> GetAllDocuments();

    ZOxSceneDoc* SceneDoc() const; // null once it has closed
    bool IsGone() const { return !SceneDoc(); }
    const std::wstring& Path() const; // the title until it has a file
    std::vector<YAZxLoadedRep> Reps() const;
    const YAZxFactory* GetFactory() const;
    bool IsSaveUnit() const;
    bool IsExclusivelyOwned() const;

    static void SaveAllToXml(KUxXmlElement& element);

private:
    std::shared_ptr<ZOxSceneDocDump> m_document;
};

// The document as it is in one of its model states. Only the active one is loaded.
class YAZxLoadedRep
{
public:
    YAZxLoadedRep(const YAZxLoadedDocument& document, const TQuRef<ZOxModelState>& state, bool isPrimary)
        : m_document(document), m_state(state), m_isPrimary(isPrimary)
    {
    }

    bool IsGone() const { return m_document.IsGone() || (!m_isPrimary && !m_state); }
    std::wstring Name() const;
    std::wstring TypeAsString() const;
    bool IsDatabaseLoaded() const;
    bool IsDirty() const;
    ZOxSceneDoc* SceneDoc() const { return IsDatabaseLoaded() ? m_document.SceneDoc() : nullptr; }
    bool IsSceneDocLoaded() const; // the user sees it
    std::optional<YAZxComponent> Component() const;

    JAxResult Open() const;                           // in front
    JAxResult Rename(const std::wstring& name) const; // no undo step

private:
    YAZxLoadedDocument m_document;
    TQuRef<ZOxModelState> m_state;
    bool m_isPrimary;
};
