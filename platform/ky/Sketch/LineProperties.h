// The line properties of a model: those of what is drawn in sketches, and those that new geometry gets. They hang on
// their objects as attributes.
#pragma once

#include "KU/LineProperties.h"
#include "WyKernel/Fragment.h"

namespace kyx {
class CopyTranslator;
}

// The base of attributes that change how their node looks: whoever observes nodes hears of it.
class KYxAppearanceAttribute : public KYxAttribute
{
    TQU_META(KYxAppearanceAttribute)

protected:
    KYxAppearanceAttribute();

    void OnMemberChanged() override;
    void OnErased() override { OnMemberChanged(); }
    void OnRestored() override { OnMemberChanged(); }

private:
    friend class KYxCurvatureComb;
    friend class KYxLineProperties;

    TQuValue<TQuRef<KYxNode>> m_node{this, {}, "node"};
};

// On a point or curve that has line properties of its own.
class KYxLinePropertiesAttribute : public KYxAppearanceAttribute
{
    TQU_META(KYxLinePropertiesAttribute)

public:
    KYxLinePropertiesAttribute();

    const QVxLinePropertiesData& GetData() const { return m_data; }

private:
    friend class KYxLineProperties;

    TQuValue<QVxLinePropertiesData> m_data{this, {}, "data"};
};

// On a sketch that shows its geometry as if none had line properties.
class KYxGeomFormattingSuppressedAttribute : public KYxAppearanceAttribute
{
    TQU_META(KYxGeomFormattingSuppressedAttribute)

public:
    KYxGeomFormattingSuppressedAttribute();
};

// On a fragment: what new geometry gets.
class KYxSketchFormattingInfoAttribute : public KYxAttribute
{
    TQU_META(KYxSketchFormattingInfoAttribute)

public:
    KYxSketchFormattingInfoAttribute();

    const QVxLinePropertiesData& GetLineStyle() const { return m_data; }
    void SetLineStyle(const QVxLinePropertiesData& data) { m_data = data; }

    // Whether the geometry that was selected at the last change had the property in different ways.
    bool IsTypeVaries() const { return m_typeVaries; }
    bool IsColorVaries() const { return m_colorVaries; }
    bool IsWeightVaries() const { return m_weightVaries; }
    void SetVaries(bool type, bool color, bool weight)
    {
        m_typeVaries = type;
        m_colorVaries = color;
        m_weightVaries = weight;
    }

private:
    TQuValue<QVxLinePropertiesData> m_data{this, {}, "data"};
    TQuValue<bool> m_typeVaries{this, false, "typeVaries"};
    TQuValue<bool> m_colorVaries{this, false, "colorVaries"};
    TQuValue<bool> m_weightVaries{this, false, "weightVaries"};
};

class KYxLineProperties
{
public:
    static QVxLinePropertiesData Get(const KYxNode& geometry); // empty when it has none of its own
    static void Set(KYxNode& geometry, const QVxLinePropertiesData& data);
    static void Copy(const KYxNode& from, KYxNode& to, kyx::CopyTranslator* translator); // null within a document
    static std::wstring Describe(const KYxNode& geometry); // what it has of its own, see KYxDescription

    static TQuRef<KYxSketchFormattingInfoAttribute> GetDefault(const KYxFragment& fragment); // empty: nothing special
    static KYxSketchFormattingInfoAttribute& NeedDefault(KYxFragment& fragment);             // for changing it
    static void SetToDefault(KYxNode& geometry);                                             // unless it is a point

    static bool IsSuppressed(const KYxNode& sketch);
    static void SetSuppressed(KYxNode& sketch, bool isSuppressed);
};
