// Lasting numbers of sketch geometry: by them what is built on a profile finds its edges and corners again.
#pragma once

#include "WyKernel/Object.h"

class YIxGenTag
{
public:
    enum EKind : uint32_t // files hold the numbers
    {
        None = 0,
        ProfileVertex = 1,
        ProfileEdge = 2,
        SketchInstance = 3,
    };
    friend constexpr EKind TQuLast(EKind) { return SketchInstance; }

    EKind GetKind() const { return m_kind; }
    void SetProfileVertexTag(uint32_t number) { *this = YIxGenTag(ProfileVertex, number); }
    void SetProfileEdgeTag(uint32_t number) { *this = YIxGenTag(ProfileEdge, number); }
    void SetSketchInstanceTag(uint32_t number) { *this = YIxGenTag(SketchInstance, number); }

    YIxGenTag() = default;
    bool operator==(const YIxGenTag&) const = default;

    // --- For other modules
    uint32_t GetNumber() const { return m_number; }

private:
    YIxGenTag(EKind kind, uint32_t number) : m_kind(kind), m_number(number) {}
    template <class Archive> friend void TQuFields(Archive& archive, YIxGenTag& tag)
    {
        archive(tag.m_kind, tag.m_number);
    }

    EKind m_kind = None;
    uint32_t m_number = 0;
};

class KYxProfileTagAttribute : public KYxAttribute
{
    TQU_META(KYxProfileTagAttribute)

public:
    KYxProfileTagAttribute();

    static TQuRef<KYxProfileTagAttribute> Create(KYxObject& geometry, const YIxGenTag& tag);

    // --- For other modules
    const YIxGenTag& GetTag() const { return m_tag; }

private:
    TQuValue<YIxGenTag> m_tag{this, {}, "tag"};
};

// On a sketch: the last number that it gave away. It gives none twice, also when geometry is deleted.
class KYxLastProfileTagAttribute : public KYxAttribute
{
    TQU_META(KYxLastProfileTagAttribute)

public:
    KYxLastProfileTagAttribute();

    static uint32_t Get(const KYxObject& sketch); // 0 before the first
    static void Set(KYxObject& sketch, uint32_t number);

private:
    TQuValue<uint32_t> m_number{this, 0, "number"};
};
