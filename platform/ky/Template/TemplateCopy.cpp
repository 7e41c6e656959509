/*
 * Copies steps one at a time and keeps each original with its copy in m_copies, through which
 * references, face names and paints are then translated. A step can refer only to copies that are
 * already in that map, so the caller has to copy steps in the order in which they build on each
 * other. After the last one, Finish brings the paints over and links the parameters. CopyTable and
 * Group then turn the copies into a template feature.
 */
#include "ky/Template/TemplateCopy.h"

#include "KU/StylesManager.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Part/Appearances.h"
#include "ky/Template/TemplateTable.h"

#include <algorithm>
#include <set>

namespace {
// The name itself, or with a number when another step has it.
std::wstring FindFreeName(const KYxPart& part, const std::wstring& name)
{
    // The names are collected once. With "Slot" and "Slot1" taken, the loop tries "Slot1", then
    // gives "Slot2".
    std::set<std::wstring> taken;
    for (const TQuRef<KYxFeature>& each : part.GetAllFeatures())
        taken.insert(each->GetName());
    std::wstring free = name;
    for (int number = 1; taken.contains(free); ++number)
        free = name + std::to_wstring(number);
    return free;
}

// A style of that name in the target document wins, even if it looks different. Only without one
// is the style copied.
TQuRef<ZOxStyle> TakeStyle(const ZOxStyle& style, TQuDatabase& database)
{
    const TQuRef<ZOxStylesCollection> styles =
        KUxStylesManager::Of(database).GetStylesCollection(style.GetCollectionName());
    const TQuRef<ZOxStyle> own = styles->GetStyleByName(style.GetStyleName(), StylesOfDocument);
    return own ? own : styles->CopyStyle(style);
}
} // namespace

JAxResult KYxTemplateCopy::Copy(const Step& from, Step& to)
{
    if (const JAxResult error = from->CopyTo(*this, to); error.IsError())
        return error;
    // Entered only after CopyTo has succeeded, so later steps never find a copy that failed
    // halfway.
    m_copies[from] = to;
    // Drops the digits at the end: "Extrusion12" gives "Extrusion". A name of digits alone gives
    // an empty kind, since npos + 1 is 0.
    const auto kindOf = [](const std::wstring& name) {
        return name.substr(0, name.find_last_not_of(L"0123456789") + 1);
    };
    const std::wstring kind = kindOf(from->GetName());
    // The fresh copy has the name its kind of step gets by itself. "Extrusion12" beside
    // "Extrusion3" is therefore no name of the user's, while "Slot" beside "Extrusion3" is one and
    // is carried over.
    const bool isNamedByUser = !kind.empty() && kind != kindOf(to->GetName());
    return isNamedByUser ? to->Rename(FindFreeName(*m_part, from->GetName())) : JAxResult();
}

JAxResult KYxTemplateCopy::Finish()
{
    // Paints wait until now because the name of a face can hold the numbers of several steps, and
    // all of them need their copies.
    CopyPaints();
    return m_parameters.Link();
}

void KYxTemplateCopy::CopyPaints() const
{
    if (m_copies.empty())
        return;
    // Any original will do to find the source, since all of them come from one database.
    const TQuDatabase& from = *TQu::DatabaseOf(m_copies.begin()->first);
    TQuDatabase& to = *TQu::DatabaseOf(m_part);
    for (const KYxPaintTarget& target : KYxAppearances::GetPainted(from)) {
        KYxPaintTarget copy;
        if (!target.face.IsEmpty())
            copy.face = FindCopied(target.face);
        else if (const TQuRef<KYxNode> node = CopyOf(m_copies.begin()->first->GetFragment()->GetNode(target.node)))
            copy.node = node->GetNodeId();
        // Still empty when the painted face or node wasn't copied. Its paint stays behind.
        if (copy == KYxPaintTarget())
            continue;
        KYxPaint paint = KYxAppearances::Get(from, target);
        // A style belongs to its document, so it is exchanged only when the copy goes into another
        // one.
        if (paint.style && &from != &to)
            paint.style = TQuRefCast<ZOxRenderingStyle>(TakeStyle(*paint.style, to));
        KYxAppearances::Set(to, copy, paint);
    }
}

// --- References ------------------------------------------------------------------------------------------------------

TQuRef<KYxNode> KYxTemplateCopy::CopyOf(const TQuRef<KYxNode>& node) const
{
    const auto found = m_copies.find(node);
    return found == m_copies.end() ? nullptr : found->second;
}

KYxWorkReference KYxTemplateCopy::FindCopied(const KYxWorkReference& reference) const
{
    // Anything but a body is looked up as a node. Geometry of a body is known by its name, which
    // has to be translated and then looked for in m_body.
    if (!TQuRefCast<KYxBody>(reference.node))
        return {.node = CopyOf(reference.node), .isMidpoint = reference.isMidpoint};
    const _GeomId copied = FindCopied(reference.entity);
    return copied.IsEmpty() ? KYxWorkReference() : KYxWorkReference{m_body, copied, reference.isMidpoint};
}

_GeomId KYxTemplateCopy::FindCopied(const _GeomId& entity) const
{
    if (m_copies.empty())
        return {};
    const TQuRef<KYxFragment> fragment = m_copies.begin()->first->GetFragment();
    // One maker without a copy is enough for an empty result: an edge between a copied and another
    // solid has no counterpart among the copies.
    const std::vector<uint32_t> makers = vyx::get_features(entity);
    const auto isCopied = [&](uint32_t maker) { return bool(CopyOf(fragment->GetNode(maker))); };
    return !makers.empty() && std::ranges::all_of(makers, isCopied) ? Rename(entity) : _GeomId();
}

// Names tell the numbers of the features, "7.top", and those of the curves that made the sides, "7.side12".
_GeomId KYxTemplateCopy::Rename(const _GeomId& entity) const
{
    // With copies 31 of feature 7 and 40 of curve 12, "7.side12" becomes "31.side40". The 7 counts
    // because a dot follows it, the 12 because "side" stands before it. Other numbers, and those
    // without a copy, stay as they are.
    const TQuRef<KYxFragment> fragment = m_copies.begin()->first->GetFragment();
    const std::string& text = entity.text;
    std::string renamed;
    for (size_t i = 0; i < text.size();) {
        const size_t end = std::min(text.find_first_not_of("0123456789", i), text.size());
        if (end == i) {
            renamed += text[i++];
            continue;
        }
        const std::string number = text.substr(i, end - i);
        const bool isFeature = text.compare(end, 1, ".") == 0, isCurve = renamed.ends_with("side");
        const TQuRef<KYxNode> copy =
            isFeature || isCurve ? CopyOf(fragment->GetNode(static_cast<uint32_t>(std::stoul(number)))) : nullptr;
        renamed += copy ? std::to_string(copy->GetNodeId()) : number;
        i = end;
    }
    // The faces beside an edge or a vertex stand in the order of their names.
    if (renamed.find('|') == std::string::npos || renamed.find('~') != std::string::npos)
        return {renamed};
    // New numbers can change the order. The first character stays in front, and the rest is split
    // at "|", sorted as text and joined again: with 7 now 12 and 9 now 10, "x7.top|9.top" becomes
    // "x10.top|12.top".
    std::vector<std::string> faces;
    for (size_t start = 1, end; start <= renamed.size(); start = end + 1) {
        end = std::min(renamed.find('|', start), renamed.size());
        faces.push_back(renamed.substr(start, end - start));
    }
    std::ranges::sort(faces);
    renamed.resize(1);
    for (const std::string& face : faces)
        renamed += (renamed.size() > 1 ? "|" : "") + face;
    return {renamed};
}

void KYxTemplateCopy::CopyTable(const TQuRef<KYxTemplateArg>& from, KYxTemplateFeature& to) const
{
    const auto table = from ? TQu::FindAttribute<KYxTemplateTableArgAttr>(*from) : nullptr;
    if (!table)
        return;
    std::vector<TQuRef<KYxReal>> parameters;
    for (const TQuRef<KYxReal>& each : table->GetParameters())
        parameters.push_back(m_parameters.Find(each));
    // Cells lie row by row, so i % parameters.size() is the column: with 3 parameters cell 7 is in
    // row 2, column 1. Empty cells, and those for which WriteOut gives nothing, keep their text.
    std::vector<std::wstring> cells = table->GetCells();
    KYxNamedReals named;
    for (size_t i = 0; i < cells.size(); ++i)
        if (const TQuRef<KYxReal>& parameter = table->GetParameters()[i % parameters.size()];
            parameter && !cells[i].empty())
            if (const std::wstring text = m_parameters.WriteOut(*parameter, table->GetValue(i), named); !text.empty())
                cells[i] = text;
    to.SetTable(table->GetColumns(), parameters, cells, table->DefRow(), named);
}

TQuRef<KYxTemplateFeature> KYxTemplateCopy::Group(const std::wstring& kind, const std::vector<Step>& steps,
                                                  const std::vector<TQuRef<KYxTemplateArg>>& args)
{
    const auto group = m_part->NewFeature<KYxTemplateFeature>(kind);
    for (const Step& step : steps)
        group->Add(step);
    group->m_args = args;
    return group;
}
