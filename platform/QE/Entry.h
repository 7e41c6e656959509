// An entry of the model browser: a label, what it stands for, and the entries below it. A component has its entries
// once, and they show in every place in which it stands: an entry can be below several others, and its path tells which
// one is meant.
#pragma once

#include "JAx/Message.h"
#include "QE/AbsPath.h"
#include "tqu/Value.h"

#include <string>

class QExEntry : public TQuIDed
{
    TQU_META(QExEntry)

public:
    explicit QExEntry(std::wstring label = {}, TQuRef<TQuIDed> object = {});

    const std::wstring& GetLabel() const { return m_label; }
    void SetLabel(const std::wstring& label) { m_label = label; }
    const TQuRef<TQuIDed>& GetObject() const { return m_object; } // empty for folders

    const std::vector<TQuRef<QExEntry>>& GetChildren() const; // made when somebody asks for the first time
    bool HasChildren() const;
    const std::vector<TQuRef<QExEntry>>& GetMadeChildren() const { return m_children; } // none before that
    void AddChild(const TQuRef<QExEntry>& child);
    void RemoveChild(const TQuRef<QExEntry>& child);
    std::vector<QExAbsPath> BuildPaths() const; // under which the entry is shown

    virtual std::wstring GetDimensions() const { return {}; } // which extended names add
    virtual std::wstring GetFault() const { return {}; }      // what the user has to know before he goes on

    // Whose children it shows: those of an entry that stands for the same thing elsewhere, or its own.
    const QExEntry& GetSource() const { return m_source ? *m_source.Get() : *this; }

    // The filter that leaves the entry out (see QExArrangement); empty when none does.
    virtual JAxStringResource GetFilter() const { return {}; }

    // Whether the user may type another name in the browser, which name he begins with, and what that does.
    virtual bool CanRename() const { return false; }
    virtual std::wstring GetName() const { return m_label; }
    virtual void Rename(const std::wstring& /*name*/) {}

    virtual bool IsActive() const { return false; } // the one of its folder that holds at present: its label is bold

    // What a double click does. False: nothing.
    virtual bool Activate(const QExAbsPath& /*path*/) { return false; }

    static void SetModified() { ++s_changeCount; } // what entries show has changed, though they haven't

    // Grows with every change of any entry, undone ones too.
    static uint64_t GetChangeCount() { return s_changeCount; }

protected:
    void OnMemberChanged() override { ++s_changeCount; }
    void OnErased() override { ++s_changeCount; }
    void OnRestored() override { ++s_changeCount; }

    // For entries that make what is below them only when it is needed.
    virtual bool MayHaveChildren() const { return false; }
    virtual void MakeChildren() {}

    void SetChildren(const std::vector<TQuRef<QExEntry>>& children);
    // Below it are the other one's children: it stands for the same thing in another place.
    void ShowChildrenOf(const TQuRef<QExEntry>& other);
    bool IsOpened() const { return m_isOpened; }

private:
    static uint64_t s_changeCount;

    TQuValue<std::wstring> m_label;
    TQuValue<TQuRef<TQuIDed>> m_object;
    TQuVector<TQuRef<QExEntry>> m_parents{this};
    TQuVector<TQuRef<QExEntry>> m_children{this};
    TQuValue<bool> m_isOpened{this, false};
    TQuValue<TQuRef<QExEntry>> m_source{this}; // whose children it shows
    TQuVector<TQuRef<QExEntry>> m_twins{this}; // that show the children of this one
};

// Entries that are folders answer this too.
class IQExFolderEntry
{
public:
    virtual ~IQExFolderEntry() = default;
    virtual bool CanChangeChildren() const = 0; // whether entries may be put in, taken out and deleted
    virtual bool CanBeDeleted() const { return false; }
    virtual bool CanMoveIntoFolder() const { return false; }
};
