// The analyses that a document keeps: each has a name, and shows something about faces of the model, which it follows.
// One of them is active. One switch of the document shows or hides that one.
#pragma once

#include "VOData/AnalysisStyle.h"
#include "WyKernel/Real.h"
#include "ky/Part/Follower.h"
#include "ky/WorkFeature/WorkReference.h"
#include "tqu/Owned.h"

class KYxATCSConstraint;
class KYxComponent;

class VOxAnalysisSetup : public KYxFollower
{
    TQU_META(VOxAnalysisSetup)

public:
    using Ref = TQuRef<VOxAnalysisSetup>;
    using EKind = VOxAnalysisStyle::EKind;

    // A value that the user gives as an expression.
    struct Value
    {
        const wchar_t* name;
        KYxUnitSimple::ECode measure;
        const wchar_t* usual;
        const wchar_t* usualInInches = usual; // also in a part in feet
    };
    static constexpr const wchar_t *kStart = L"Start", *kEnd = L"End";             // limits of a draft
    static constexpr const wchar_t *kMinimum = L"Minimum", *kMaximum = L"Maximum"; // of curvatures, or of walls
    static constexpr const wchar_t *kOffset = L"Offset", *kDistance = L"Distance", *kCount = L"Count"; // of sections
    static const std::vector<Value>& GetValuesOf(EKind kind);
    static KYxUnitComplex GetUnit(const Value& value, const KYxUnitSystem& system);

    struct Definition
    {
        VOxAnalysisStyle style{};
        bool isWholeBody = false;                   // all bodies, later ones too
        std::vector<KYxWorkReference> geometry{};   // faces; planes of sections
        std::vector<TQuRef<KYxFeature>> features{}; // whose faces are meant
        KYxWorkReference pull{};                    // what tells the pull direction of a draft
        PkGeVector3d pullVector = PkGeVector3d::kZAxis;
        std::map<std::wstring, std::wstring> values{}; // expressions; the usual ones when they are missing
    };

    VOxAnalysisSetup();

    // The new one is active, and shown.
    static JAxResult Create(KYxComponent& component, const std::wstring& name, const Definition& definition,
                            Ref* created = nullptr);
    JAxResult Redefine(const Definition& definition);
    Definition GetDefinition() const;
    void Delete();
    JAxResult Rename(const std::wstring& name) override; // refused when it is empty, or another one has it

    static std::vector<Ref> GetAll(const KYxComponent& component); // in the order of their age
    static Ref Find(const KYxComponent& component, const std::wstring& name);
    static Ref GetActive(const KYxComponent& component);
    static void Activate(const KYxComponent& component, const Ref& setup); // and no other one
    static bool AreShown(const KYxComponent& component);                   // false when there are none
    static void Show(const KYxComponent& component, bool areShown);

    bool IsActive() const { return m_isActive; }
    const VOxAnalysisStyle& GetStyle() const { return m_style; }
    bool IsWholeBody() const { return m_isWholeBody; }
    const std::vector<KYxWorkReference>& GetGeometry() const { return m_geometry; }
    std::vector<KYxWorkReference> FindFaces() const;                                  // what there is of these now
    const std::vector<TQuRef<KYxFeature>>& GetFeatures() const { return m_features; } // deleted ones are empty
    const PkGeVector3d& GetPullVector() const { return m_pullVector; }                // not flipped
    double GetValue(const std::wstring& name) const;   // centimetres, radians; 0 for one that its kind hasn't
    bool HasGeometry() const { return m_hasGeometry; } // the model has some of it left

    // What geometry says of a draft: a planar face or a work plane gives its normal, any other face its axis, and a
    // line its direction, each with a point that it goes through. False for the rest, and for what is gone.
    static bool GetPull(const KYxWorkReference& reference, PkGePoint3d& point, PkGeVector3d& direction);
    static bool GetPull(const VYxFACE& face, PkGePoint3d& point, PkGeVector3d& direction);
    static VYxENTITY FindOnBody(const KYxWorkReference& reference); // empty for what is of no body, or gone

    std::wstring Describe() const override;

protected:
    bool IsWhole() const override;
    void Follow() override;

private:
    friend class KYxATCSConstraint;

    JAxResult SetValues(const std::map<std::wstring, std::wstring>& texts);

    TQuValue<bool> m_isActive{this, false, "isActive"};
    TQuValue<VOxAnalysisStyle> m_style{this, {}, "style"};
    TQuValue<bool> m_isWholeBody{this, false, "isWholeBody"};
    TQuValue<std::vector<KYxWorkReference>> m_geometry{this, {}, "geometry"};
    TQuVector<TQuRef<KYxFeature>> m_features{this, "features"};
    TQuValue<KYxWorkReference> m_pull{this, {}, "pull"};
    TQuValue<PkGeVector3d> m_pullVector{this, PkGeVector3d::kZAxis, "pullVector"};
    TQuOrderedMap<std::wstring, TQuRef<KYxReal>> m_values{this, "values"};
    TQuValue<bool> m_hasGeometry{this, true, "hasGeometry"};
    TQuValue<std::vector<uint32_t>> m_hiddenSections{this, {}, "hiddenSections"}; // their places; never recorded
    TQuOwned<KYxATCSConstraint> m_sections;                                       // once they are asked for
};
