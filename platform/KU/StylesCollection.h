// The styles of one class that a document or the style library has.
#pragma once

#include "KU/Style.h"

enum KUxStyleFilter : int
{
    StylesOfDocument = 0,
    StylesOfLibrary = 1,
    StylesOfBoth = 2, // the document's first; of the library only those that the document doesn't have
};

class ZOxStylesCollection : public TQuIDed
{
    TQU_META(ZOxStylesCollection)

public:
    ZOxStylesCollection();
    ~ZOxStylesCollection() override;

    const std::string& GetInternalName() const { return m_name.Get(); }
    std::wstring GetStylesCollectionName() const; // as the user reads it

    // The collection of the library has its own styles, whatever the filter.
    std::vector<TQuRef<ZOxStyle>> GetAllStyles(int filter = StylesOfBoth) const;
    size_t GetStylesCount(int filter = StylesOfBoth) const { return GetAllStyles(filter).size(); }
    // Empty when there is none. Case doesn't matter: two names that differ in nothing else would be taken for one.
    TQuRef<ZOxStyle> GetStyleByName(std::wstring_view name, int filter = StylesOfBoth) const;
    TQuRef<ZOxStyle> GetStyleByInternalName(std::wstring_view name, int filter = StylesOfBoth) const;

    const TQuRef<ZOxStyle>& GetDefaultStyle() const { return m_default.Get(); } // the active one; may be empty
    void SetDefaultStyle(const TQuRef<ZOxStyle>& style) { m_default = style; }

    // --- For change requests and files
    TQuRef<ZOxStyle> AddStyle(const std::wstring& name);         // empty when the name is taken, or is none
    bool RenameStyle(ZOxStyle& style, const std::wstring& name); // what uses it follows; false: the name is taken
    void RemoveStyle(const TQuRef<ZOxStyle>& style);
    // Gives a style of this collection the other's contents; it is made when there is none of that name.
    TQuRef<ZOxStyle> CopyStyle(const ZOxStyle& style);

    static uint64_t GetChangeCount()
    {
        return s_changes;
    } // of all collections: which styles they have, which is active

    static int CaseInsensitiveCompare(std::wstring_view one, std::wstring_view other);
    struct CaseInsensitivePtrLess
    {
        bool operator()(std::wstring_view one, std::wstring_view other) const
        {
            return CaseInsensitiveCompare(one, other) < 0;
        }
    };

protected:
    bool IsWhole() const override { return TQu::AreAllLoaded(m_styles); }
    void OnMemberChanged() override { ++s_changes; }

private:
    friend class KUxStylesManager;

    TQuValue<std::string> m_name;
    TQuVector<TQuRef<ZOxStyle>> m_styles;
    TQuValue<TQuRef<ZOxStyle>> m_default;
    static inline uint64_t s_changes = 0;
};
