// A ready-made feature: steps that were chosen in a part and stored in a file, with arguments for what they need from
// outside. Placed into another part it has steps of its own there, which follow the picks. To the user it is one step.
#pragma once

#include "ky/Part/ClientFeature.h"
#include "ky/Part/Part.h"
#include "ky/Template/TemplateTable.h"

class KYxPlanarSketch;
class KYxReal;
class KYxTransform;

namespace kyx {
class CopyTranslator;
}

// What was given for one argument.
struct KYxTemplateValue
{
    std::vector<KYxWorkReference> picks{};
    PkGePoint2d origin{}; // of a sketch on its plane, as KYxTransform has it
    double angle = 0;
    bool isReversed = false;
    std::wstring text{}; // of a number; empty: as in the template

    bool operator==(const KYxTemplateValue&) const = default;
};

class KYxTemplateFeature : public KYxClientFeature
{
    TQU_META(KYxTemplateFeature)

public:
    KYxTemplateFeature();

    struct Choice
    {
        std::vector<TQuRef<KYxFeature>> features{}; // of one part: sketches, extrusions and work features
        std::vector<TQuRef<KYxReal>> parameters{};  // that are asked for when it is placed
        bool isPunchTool = false;                   // it is stamped at points of a sketch
        TQuRef<KYxTemplateArg> table{};             // of sizes, which a placed feature has
        bool isEdited = false;                      // it was placed, and is stored only to be shown there
    };
    // Copies what was chosen into an empty part, which is saved as the template.
    static JAxResult Store(const Choice& choice, const TQuRef<KYxPart>& into, kyx::CopyTranslator* translator);
    static TQuRef<KYxTemplateFeature> Of(const TQuDatabase& database); // the template in that file; empty without one

    // One value for each argument, in their order. Solids go into the body, or into the one that was picked.
    static JAxResult Place(const KYxTemplateFeature& from, const TQuRef<KYxPart>& part,
                           const std::vector<KYxTemplateValue>& values, const TQuRef<KYxBody>& body,
                           kyx::CopyTranslator* translator, TQuRef<KYxTemplateFeature>* created = nullptr);
    // Other ones, for what was placed. A punch tool can get more points, or fewer.
    JAxResult SetValues(const std::vector<KYxTemplateValue>& values);
    std::vector<KYxTemplateValue> GetValues() const;

    // The state of the same index is what the steps use of the argument: a KYxReal, the KYxTransform of a sketch, or
    // the argument itself.
    const std::vector<TQuRef<KYxTemplateArg>>& GetArgs() const { return m_args; }
    bool IsPunchTool() const;
    // From which a family chooses several values at once. It isn't asked for, and empty when the template has no table.
    const TQuRef<KYxTemplateArg>& GetTableArg() const { return m_tableArg; }
    void SetTable(const std::vector<std::wstring>& columns, const std::vector<TQuRef<KYxReal>>& parameters,
                  const std::vector<std::wstring>& cells, int32_t defaultRow,
                  const KYxNamedReals& named = {}); // see KYxTemplateTableArgAttr
    // In which a point was drawn, that a punch tool can be stamped at. Empty for other geometry.
    static TQuRef<KYxPlanarSketch> GetSketchOfPoint(const KYxWorkReference& point);

    // The arguments whose geometry the part has lost. The steps stay as they were at last.
    std::vector<TQuRef<KYxTemplateArg>> GetLostArgs() const;
    bool IsHealthy() const { return GetLostArgs().empty(); }
    bool HasCutNothing() const; // and has made nothing either

    std::wstring Describe() const override;
    void OnElementRemoved() override;

protected:
    const wchar_t* GetKind() const override { return L"template feature"; }
    bool IsWhole() const override { return KYxClientFeature::IsWhole() && TQu::AreAllLoaded(m_args); }
    JAxResult DeleteContents() override;

private:
    friend class KYxTemplateCopy;

    // Without a step all of the history comes before.
    JAxResult CheckValues(const std::vector<KYxTemplateValue>& values, const KYxFeature* before) const;
    // Leaves as many stamps as there are picks, which come into the order of the stamps.
    JAxResult RemoveStamps(const std::vector<KYxWorkReference>& before, std::vector<KYxWorkReference>& picks);
    void MoveStamps(const KYxTemplateValue& value);
    JAxResult AddStamps(const KYxTemplateValue& value, size_t count); // that there are already

    TQuVector<TQuRef<KYxTemplateArg>> m_args{this, "args"};
    TQuValue<TQuRef<KYxTemplateArg>> m_tableArg{this, {}, "tableArg"};
};
