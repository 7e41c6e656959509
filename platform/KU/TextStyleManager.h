// The fonts in which a document writes its texts, by number. Texts name them so; equal fonts have one number.
#pragma once

#include "tqu/Database.h"
#include "tqu/Value.h"

struct JOxTextStyleTemplate
{
    enum EFlags : uint32_t
    {
        Italic = 1,
        Underline = 2,
        Strikeout = 4,
        Mathematical = 8,
        UprightSymbols = 16, // among italic letters
    };

    std::wstring face;
    double height = 0.35; // of the letters, in centimetres
    int weight = 400;     // 700: bold
    uint32_t flags = 0;
    double aspectRatio = 1;   // of the letters' width to that of the face
    std::wstring textStyle{}; // that the letters follow, but for what they have of their own; empty: none

    bool IsBold() const { return weight >= 700; }
    bool IsSame(const JOxTextStyleTemplate& other) const; // the letters, but for what gets lost in computing

    bool operator==(const JOxTextStyleTemplate&) const = default;
};

template <class Archive> void TQuFields(Archive& archive, JOxTextStyleTemplate& style)
{
    archive(style.face, style.height, style.weight, style.flags, style.aspectRatio, style.textStyle);
}

class VOxTextStyleManager : public TQuIDed
{
    TQU_META(VOxTextStyleManager)

public:
    VOxTextStyleManager();

    static VOxTextStyleManager& Of(TQuDatabase& database);
    static const VOxTextStyleManager* Find(const TQuDatabase& database); // null: the document has no fonts yet

    const JOxTextStyleTemplate* Get(int id) const { return m_styles.Find(id); } // null: there is none
    const std::map<int, JOxTextStyleTemplate>& GetAll() const { return m_styles.Get(); }
    int Exists(const JOxTextStyleTemplate& style) const; // −1: none is the same
    int Add(const JOxTextStyleTemplate& style);          // the number of the same one
    void Set(int id, const JOxTextStyleTemplate& style) { m_styles.Set(id, style); }

    static uint64_t GetChangeCount() { return s_changes; } // in whichever document; also by undo

protected:
    void OnMemberChanged() override { ++s_changes; }

private:
    TQuOrderedMap<int, JOxTextStyleTemplate> m_styles{this, "styles"};
    static inline uint64_t s_changes = 0;
};
