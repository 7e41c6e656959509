// Styles: named sets of values that much of a document refers to by name. They live in collections, one for each class.
//
// A class of styles names its data and its collection, and registers itself in its source file:
//
//     class ZExTextStyle : public KUxStyleOf<ZExTextStyleData>
//     {
//         TQU_META(ZExTextStyle)
//     public:
//         static const char* GetInternalStylesCollectionNameStatic(); // KUxStylesManager::c_TextStyleCollection
//         const char* GetCollectionName() const override;             // the same
//     };
//
//     TQU_META_IMPL(ZExTextStyle, ZOxStyle)
//     static const KUxStyleClassFor<ZExTextStyle> s_class(IDS_ZE_TEXT_STYLES);
#pragma once

#include "JAx/Message.h"
#include "KU/StyleFields.h"
#include "tqu/Value.h"

class ZOxStylesCollection;

class ZOxStyle : public TQuIDed
{
    TQU_META(ZOxStyle)

public:
    enum EReferenceStatus : int
    {
        OnlyInLibrary = 0,
        OnlyInDocument = 1,
        InBoth = 2,
    };
    enum EUpdateStatus : int
    {
        NoChanges = 0,
        LibraryChanged = 1,
        DocumentChanged = 2,
        BothChanged = 4,
    };
    enum EPurgePolicy : int
    {
        AutomaticPurge = 0,
        ManualPurge = 1,
    };
    friend constexpr EPurgePolicy TQuLast(EPurgePolicy) { return ManualPurge; }
    enum EPurgeCheck : int
    {
        Used = 0,
        SafeToPurge = 1, // the library has the same
        LostWhenPurged = 2,
    };

    static constexpr wchar_t kDescription[] = L"Description"; // its name among the values

    ~ZOxStyle() override;

    virtual const char* GetCollectionName() const = 0;
    TQuRef<ZOxStylesCollection> GetOwningCollection() const;

    const std::wstring& GetStyleName() const { return m_name.Get(); }
    const std::wstring& GetStyleDescription() const { return m_description.Get(); }
    const std::wstring& GetInternalName() const { return m_internalName.Get(); } // the same in every language
    void SetInternalName(const std::wstring& name) { m_internalName = name; }
    EPurgePolicy GetPurgePolicy() const { return m_purgePolicy; }
    void SetPurgePolicy(EPurgePolicy policy) { m_purgePolicy = policy; }

    // All that makes the style what it is, but for its name.
    KUxStyleValues GetValues() const;
    // Changes the fields that are given. False, and the style stays as it is, when one can't be read.
    bool SetValues(const KUxStyleValues& values);

    // --- What it uses, and what uses it
    std::vector<KUxStyleLink> GetLinks() const;
    std::vector<TQuRef<ZOxStyle>> GetSubStyles() const; // the document's own, or else those of the library
    std::vector<TQuRef<ZOxStyle>> GetUsers() const;     // styles of the same document
    void ReplaceLink(const KUxStyleLink& old, const std::wstring& name) { ChangeLinks(old, name); } // empty: uses none
    virtual bool OnlyOffersStyles() const { return false; } // what it names can go, as long as nothing else uses it

    // --- Document and library. A style is the same in both when it has the same name.
    bool IsCached() const; // in a document; otherwise only the library has it
    bool IsDeleteable() const;
    // Materials and appearances are compared with the material library of that id, or with the one that they are from.
    EReferenceStatus GetReferenceStatus(std::wstring_view materialLibrary = {}) const;
    EUpdateStatus GetUpdateStatus(std::wstring_view materialLibrary = {}) const;
    EPurgeCheck GetPurgeCheck(std::wstring_view materialLibrary = {}) const;
    TQuRef<ZOxStyle> FindInLibrary(std::wstring_view materialLibrary = {}) const; // of the same name; may be empty
    virtual bool CanBeSaved() const { return true; }                              // to a library
    void NoteInStep(const KUxStyleValues& values) { m_inStep = values; } // document and library both hold them now

    static std::wstring RepairStyleName(std::wstring name); // without blanks around it, and on one line

    // Of all but materials and appearances, in whichever document; also by undo.
    static uint64_t GetChangeCount() { return s_changes; }

protected:
    ZOxStyle();

    void OnMemberChanged() override { ++s_changes; }

    virtual void WriteFields(KUxStyleValues& values) const = 0;
    virtual bool ReadFields(const KUxStyleValues& values) = 0;
    virtual std::vector<KUxStyleLink> FindLinks() const = 0;
    virtual void ChangeLinks(const KUxStyleLink& old, const std::wstring& name) = 0;

private:
    friend class ZOxStylesCollection;

    TQuValue<std::wstring> m_name;
    TQuValue<std::wstring> m_description;
    TQuValue<std::wstring> m_internalName;
    TQuValue<EPurgePolicy> m_purgePolicy;
    TQuValue<KUxStyleValues> m_inStep; // what document and library held when they were last the same
    static inline uint64_t s_changes = 0;
};

template <class StyleData, class Base = ZOxStyle> class KUxStyleOf : public Base
{
public:
    using Data = StyleData;

    const Data& GetData() const { return m_data.Get(); }
    void SetData(const Data& data) { m_data = data; }

protected:
    void WriteFields(KUxStyleValues& values) const override
    {
        Data data = m_data;
        KUxStyleFieldWriter writer(values);
        KUxStyleFields(writer, data);
    }
    bool ReadFields(const KUxStyleValues& values) override
    {
        Data data = m_data;
        KUxStyleFieldReader reader(values);
        KUxStyleFields(reader, data);
        if (!reader.HasFailed())
            m_data = data;
        return !reader.HasFailed();
    }
    std::vector<KUxStyleLink> FindLinks() const override
    {
        Data data = m_data;
        KUxStyleLinkFinder finder;
        KUxStyleFields(finder, data);
        std::vector<KUxStyleLink> links;
        for (const KUxStyleLink* link : finder.links)
            links.push_back(*link);
        return links;
    }
    void ChangeLinks(const KUxStyleLink& old, const std::wstring& name) override
    {
        Data data = m_data;
        KUxStyleLinkFinder finder;
        KUxStyleFields(finder, data);
        for (KUxStyleLink* link : finder.links)
            if (link->Names(old))
                link->name = name;
        m_data = data;
    }

private:
    TQuValue<Data> m_data{this, {}, "data"};
};

// The class of styles that a collection holds.
class KUxStyleClass
{
public:
    using Create = TQuRef<ZOxStyle> (*)(TQuSegment& segment);

    KUxStyleClass(std::string collection, JAxStringResource title, Create create);
    KUxStyleClass(const KUxStyleClass&) = delete;
    KUxStyleClass& operator=(const KUxStyleClass&) = delete;
    ~KUxStyleClass();

    static const KUxStyleClass* Find(std::string_view collection); // null when no module has such styles
    static std::vector<const KUxStyleClass*> GetAll();             // by the names of their collections

    const std::string collection;
    const JAxStringResource title; // as the user reads the collection's name
    const Create create;
};

template <class Style> class KUxStyleClassFor : public KUxStyleClass
{
public:
    explicit KUxStyleClassFor(JAxStringResource title)
        : KUxStyleClass(Style::GetInternalStylesCollectionNameStatic(), title,
                        [](TQuSegment& segment) -> TQuRef<ZOxStyle> { return TQuNew<Style>(segment); })
    {
    }
};
