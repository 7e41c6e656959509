/*
 * Turns the outline of a sketch and a length into a solid, which becomes a body or is united with
 * or subtracted from others. Create checks the definition, makes the feature and ties it to its
 * length, its sketch and the last feature that changed the body; Compute then gets the solid from
 * m_tool and applies it. m_tool also remembers the outline, so it is told the sketch, height and
 * maker whenever a dependency changes or a result is restored.
 */
#include "ky/Part/Extrusion.h"

#include "Vy-Qoj/Modeling.h"
#include "ky/Description.h"
#include "ky/Part/Part.h"
#include "ky/Resources.h"
#include "ky/Sketch/SketchOutlines.h"
#include "ky/Template/TemplateCopy.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxExtrusion, KYxBodyFeature)

KYxExtrusion::KYxExtrusion() = default;

JAxResult KYxExtrusion::Create(const TQuRef<KYxPart>& part, const Definition& definition, TQuRef<KYxExtrusion>* created)
{
    TQuRef<KYxReal> length;
    if (const JAxResult error =
            part->GetFragment()->NewDimension(definition.length, part->GetUnitManager()->System().Length(), length);
        error.IsError())
        return error;
    // When only the update fails, the feature exists and created is already set.
    const JAxResult error = Create(part, definition, length, created);
    return error.IsError() ? error : part->Update();
}

JAxResult KYxExtrusion::Create(const TQuRef<KYxPart>& part, const Definition& definition, const TQuRef<KYxReal>& length,
                               TQuRef<KYxExtrusion>* created)
{
    const TQuRef<KYxPlanarSketch>& sketch = definition.sketch;
    // A sketch has to be of this part; without one, an original has to supply the outline.
    if (sketch ? sketch->GetPart() != part : !definition.original)
        return JAxResult(MSG_KY_SKETCH_IS_GONE);
    if (definition.operation > EOperation::Cut) // nor could a file hold it
        return JAxResult(MSG_KY_NO_SUCH_SHAPE, {L"Extrusion"});
    if (sketch && sketch->IsTruncated()) // the extrusion would come before it
        return JAxResult(MSG_KY_BEHIND_END, {sketch->GetName()});
    const bool isNew = definition.operation == EOperation::NewBody;
    const TQuRef<KYxBody>& target = definition.target;
    // Joins and cuts without a target need findsTarget and a body that can be found at all. Which
    // one it is can't be told before the solid exists, but this is asked here because the checks
    // that can refuse all come before anything is added to the part.
    if (target ? target->GetPart() != part : !isNew && !(definition.findsTarget && FindBodyAt(*part, {})))
        return JAxResult(MSG_KY_NO_TARGET_BODY);

    TQuRef<KYxBody> body = isNew ? part->NewBody() : target;
    const auto feature = part->NewFeature<KYxExtrusion>(L"Extrusion");
    feature->m_sketch = sketch;
    feature->m_length = length;
    feature->m_operation = definition.operation;
    if (sketch)
        kyx::BeginOutlines(*sketch);
    else
        feature->m_tool.TakeLast(definition.original->m_tool);
    // GetTool reads the sketch, length, operation and outline, so this can't move above the lines
    // that set them.
    if (!body)
        body = FindBodyAt(*part, feature->GetTool(),
                          sketch ? TQuRefCast<KYxBody>(sketch->GetSupport().node) : TQuRef<KYxBody>());
    std::vector<TQuRef<KYxNode>> dependencies{length};
    if (sketch)
        dependencies.push_back(sketch);
    // Makes the feature depend on what has shaped the body so far. A new body has no such feature.
    if (const TQuRef<KYxFeature> last = isNew ? nullptr : body->GetLastModifierBefore(*feature))
        dependencies.push_back(last);
    feature->SetDependencies(dependencies);
    feature->WorkOn(body);
    if (!isNew && definition.findsTarget)
        feature->WorkOnAll();
    if (created)
        *created = feature;
    return {};
}

bool KYxExtrusion::IsLostWithout(const std::set<TQuRef<KYxFeature>>& gone) const
{
    return KYxBodyFeature::IsLostWithout(gone) || (m_sketch && gone.contains(m_sketch.Get()));
}

double KYxExtrusion::GetHeight() const
{
    // A length of 5 gives 5 for a join and -5 for a cut, so a cut with a negative length rises
    // above the sketch.
    return m_operation == EOperation::Cut ? -m_length->GetValue() : m_length->GetValue();
}

VYxBODY KYxExtrusion::GetTool() const
{
    return m_tool.Get(m_sketch, GetHeight(), GetMaker());
}

void KYxExtrusion::OnDependencyChanged()
{
    m_tool.Remember(m_sketch, GetHeight(), GetMaker());
    KYxBodyFeature::OnDependencyChanged();
}

void KYxExtrusion::Restore(const KYxBody& body, const VYxBODY& result)
{
    KYxBodyFeature::Restore(body, result);
    m_tool.Remember(m_sketch, GetHeight(), GetMaker()); // the first change may take its outline
}

JAxResult KYxExtrusion::Compute()
{
    const VYxBODY tool = m_tool.Update(m_sketch, GetHeight(), GetMaker());
    // Without an outline the message names the sketch, where the user has to draw; in other cases
    // it names the extrusion.
    if (!tool)
        return m_sketch && !KYxOutlineTool::HasOutline(m_sketch) ? JAxResult(MSG_KY_NO_OUTLINE, {m_sketch->GetName()})
                                                                 : JAxResult(MSG_KY_NO_SUCH_SHAPE, {GetName()});
    const TQuRef<KYxBody> body = GetOutputBody();
    // In a template, a join or cut may have no target to work on yet; its own solid is shown
    // instead.
    const bool showsWhatItWillDo = body && body->HasState(KYxBody::OfTemplate) && !GetTarget();
    if (MakesBody() || showsWhatItWillDo) {
        SetResult(tool);
        return {};
    }
    // The function ignores the body it is given: each one is changed with the same solid.
    const Work work{m_operation == EOperation::Cut ? vyx::BooleanOp::Subtract : vyx::BooleanOp::Unite,
                    [&](const VYxBODY&) { return std::vector{tool}; }};
    return Change({&work, 1});
}

bool KYxExtrusion::HasLostSource() const
{
    // Without a sketch the source counts as lost, even though m_tool may still have the outline.
    return !m_sketch || m_tool.HasLostOutline(m_sketch) || KYxBodyFeature::HasLostSource();
}

std::vector<KYxFeatureDimInfo> KYxExtrusion::GetDimensions() const
{
    return m_length ? KYxOutlineTool::GetDimensions(m_sketch, m_length, GetHeight()) : std::vector<KYxFeatureDimInfo>();
}

std::wstring KYxExtrusion::Describe() const
{
    // Indexed by the number of the operation, so the texts have to stay in the order of
    // EOperation, and a new operation needs one here.
    static constexpr const wchar_t* kOperations[] = {L"extrusion", L"joined extrusion", L"cut extrusion"};
    KYxDescription description(kOperations[static_cast<size_t>(m_operation.Get())], GetName());
    if (m_sketch)
        description.AddText(L"of", m_sketch->GetName());
    return description.Add(m_length->GetName(), m_length->GetNominalValue());
}

JAxResult KYxExtrusion::CopyTo(KYxTemplateCopy& copies, TQuRef<KYxFeature>& copy) const
{
    const TQuRef<KYxPart>& part = copies.GetPart();
    TQuRef<KYxReal> length = copies.GetParameters().Find(m_length);
    // A length that was copied before is used again, so that features sharing it can go on doing
    // so. Otherwise a dimension of 1 cm is made first, since Take needs one to work with.
    if (!length) {
        if (const JAxResult error =
                part->GetFragment()->NewDimension(L"1 cm", part->GetUnitManager()->System().Length(), length);
            error.IsError())
            return error;
        if (const JAxResult error = copies.GetParameters().Take(m_length, length); error.IsError())
            return error;
    }
    const bool isCut = m_operation == EOperation::Cut;
    const TQuRef<KYxBody> body = copies.GetBody();
    // A cut stays a cut, and without a body Create refuses it. Anything else joins the body there
    // is or starts one: a new body copied onto an existing one becomes a join, and a join copied
    // without one becomes a new body. The remembered outline serves only if the sketch is lost and
    // the copy stays in place.
    const Definition definition{.sketch = TQuRefCast<KYxPlanarSketch>(copies.CopyOf(m_sketch.Get())),
                                .operation = isCut  ? EOperation::Cut
                                             : body ? EOperation::Join
                                                    : EOperation::NewBody,
                                .target = body,
                                .findsTarget = body && !body->HasState(KYxBody::OfTemplate),
                                .original = !m_sketch && copies.StayInPlace() ? this : nullptr};
    TQuRef<KYxExtrusion> extrusion;
    if (const JAxResult error = Create(part, definition, length, &extrusion); error.IsError())
        return error;
    // Features copied after this one find here the body they go on with.
    copies.SetBody(extrusion->GetOutputBody());
    copy = extrusion;
    return part->Update();
}
