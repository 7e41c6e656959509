// How the surfaces of a model look: what the user has painted in a document, and what of it is seen.
//
// The nearest counts: the face itself, the feature that made it, what assemblies have painted, its body as the part has
// painted it, the part, and its material. Of assemblies the outermost one that has painted something there counts: the
// body, or else the components around it from the inside out.
#pragma once

#include "KU/MaterialStyle.h"
#include "Vy-Qoj/Entity.h"
#include "Windows/Guid.h"
#include "ky/Assembly/OccurrencePath.h"

class KYxBody;

// What can have an appearance of its own in a document. An empty one is all that the document models.
struct KYxPaintTarget
{
    std::vector<uint32_t> place{}; // of an assembly's component: the ids of the instances that lead there
    uint32_t node = 0;             // a body, a feature or a mesh
    _GeomId face{};

    static KYxPaintTarget Of(const KYxNode& node) { return {.node = node.GetNodeId()}; }
    static KYxPaintTarget Of(const VYxFACE& face) { return {.face = face.GetId()}; }
    static KYxPaintTarget Of(const KYxOccurrencePath& path, const TQuRef<KYxBody>& body = {});

    auto operator<=>(const KYxPaintTarget&) const = default;
    template <class Archive> friend void TQuFields(Archive& archive, KYxPaintTarget& target)
    {
        archive(target.place, target.node, target.face);
    }
};

struct KYxPaint
{
    enum EKind : int
    {
        Style = 0,
        TurnedStyle = 1, // the style's picture is turned by 90°
        // Of a face: what it shows instead of the appearance of its feature.
        AsBody = 2,
        AsPart = 3,
        AsSurface = 4, // what the application gives surfaces that nobody has painted
        AsFeature = 5, // none of its own, though the face that it is a piece of has one
    };
    friend constexpr EKind TQuLast(EKind) { return AsFeature; }

    TQuRef<ZOxRenderingStyle> style{}; // of the same document
    EKind kind = Style;
    std::vector<JAxGUID> births{}; // of a place in an assembly, see KYxOccurrenceNode

    bool IsEmpty() const { return kind == AsFeature || (kind <= TurnedStyle && !style); } // also of a deleted style
    bool operator==(const KYxPaint&) const = default;
    template <class Archive> friend void TQuFields(Archive& archive, KYxPaint& paint)
    {
        archive(paint.style, paint.kind, paint.births);
    }
};

// What an assembly has painted of its components while a design view was active: the view shows it again.
struct KYxViewPaints
{
    struct Paint
    {
        KYxPaintTarget target;
        KYxPaint paint;

        bool operator==(const Paint&) const = default;
        template <class Archive> friend void TQuFields(Archive& archive, Paint& each)
        {
            archive(each.target, each.paint);
        }
    };

    TQuRef<TQuIDed> view;
    std::vector<Paint> paints;

    bool operator==(const KYxViewPaints&) const = default;
    template <class Archive> friend void TQuFields(Archive& archive, KYxViewPaints& kept)
    {
        archive(kept.view, kept.paints);
    }
};

// How pictures come onto a body. The numbers are those of VOxTextureTypePrimAttr::TextureParameters.
struct KYxTextureMapping
{
    uint32_t type = 0; // 0: onto each face as that likes it
    PkGeMatrix3d transform{};
    uint32_t axis = 0, secondAxis = 2;
    bool isSet = false;

    bool operator==(const KYxTextureMapping&) const = default;
    template <class Archive> friend void TQuFields(Archive& archive, KYxTextureMapping& mapping)
    {
        archive(mapping.type, mapping.transform, mapping.axis, mapping.secondAxis, mapping.isSet);
    }
};

class KYxAppearances : public TQuIDed
{
    TQU_META(KYxAppearances)

public:
    KYxAppearances();
    ~KYxAppearances() override;

    // --- What the user has painted. To be changed in transactions, also for previews.
    // Nothing where a component is another one than before, whose numbers mean something else.
    static KYxPaint Get(const TQuDatabase& database, const KYxPaintTarget& target);
    static void Set(TQuDatabase& database, const KYxPaintTarget& target, const KYxPaint& paint);
    static std::vector<KYxPaintTarget> GetPainted(const TQuDatabase& database); // also what isn't there now
    static bool HasPainted(const TQuDatabase& database);

    // --- What belongs to the active design view. The others keep theirs, or show what is seen until that changes.
    static std::vector<KYxViewPaints::Paint> GetPaintedPlaces(const TQuDatabase& database);
    static const KYxViewPaints* FindKept(const TQuIDed& view); // null: it is active, or has none of its own
    static void Keep(const KYxViewPaints& kept);
    static void ShowKept(const TQuIDed& view);

    static KYxTextureMapping GetMapping(const KYxBody& body);
    static void SetMapping(const KYxBody& body, const KYxTextureMapping& mapping);

    // Another number whenever something may look different than before: what was painted, a style, a material.
    static uint64_t GetState();
    static bool HasPaintedPlaces(const TQuDatabase& database); // an assembly has painted something of its components

protected:
    void OnMemberChanged() override;

private:
    class Use;

    static KYxAppearances* Find(const TQuDatabase& database); // null: nothing was ever painted
    static KYxAppearances& Need(TQuDatabase& database);
    const KYxPaint* FindFace(const _GeomId& face) const;

    TQuOrderedMap<KYxPaintTarget, KYxPaint> m_paints{this, "paints"};
    TQuOrderedMap<uint32_t, KYxTextureMapping> m_mappings{this, "mappings"}; // by body
    TQuVector<KYxViewPaints> m_kept{this, "viewPaints"};
    std::unique_ptr<Use> m_use; // by which styles know that they are used
};

// What is seen on a surface.
struct KYxLook
{
    KUxTavrineAssetPtr appearance{}; // null: as whatever nobody has painted
    bool isTurned = false;           // its picture, by 90°

    JOxMaterial GetMaterial() const;
    bool operator==(const KYxLook&) const = default;
};

// What something shows, and why.
struct KYxShownAppearance
{
    enum ESource : int
    {
        Face,
        Feature,
        BodyInAssembly,
        Component,
        Body, // or a mesh
        Part,
        Material,
        Nothing, // the model says nothing: it is grey, which is the appearance "Default"
    };

    ESource source = Nothing;
    TQuRef<ZOxRenderingStyle> style{}; // empty: the default one, which the document may lack
    bool isTurned = false;             // its picture, by 90°

    bool operator==(const KYxShownAppearance&) const = default;

    // Never null, and fixed.
    KUxTavrineAssetPtr GetAsset() const;
    std::wstring GetName() const { return GetAsset()->GetUIName(); }
    JOxColor GetColor() const;
    KYxLook GetLook() const { return {style ? style->GetAsset() : nullptr, isTurned}; }

    // What assemblies have painted of the component that stands there, or of a body of that, by its number. Nothing:
    // they leave it as it is.
    static KYxShownAppearance InAssembly(const KYxOccurrencePath& path, uint32_t body = 0);
    // Of a face of the body; of the body as a whole, for what no face or feature says, without one.
    static KYxShownAppearance Of(const KYxBody& body, const VYxFACE& face = {}, const KYxOccurrencePath& path = {});
    static KYxShownAppearance Of(const KYxFeature& feature, const KYxOccurrencePath& path = {}); // or mesh
    // Of what a document shows, where nothing in it is painted. Empty when it has no model.
    static KYxShownAppearance Of(const TQuRef<KYxComponent>& component, const KYxOccurrencePath& path = {});
};
