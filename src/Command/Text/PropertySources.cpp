/*
 * Finds the documents from which a text can take properties, and lists their sources and property
 * names. A source is a model with an occurrence path in it: the first one becomes m_main, and
 * later ones join m_added if their paths bring new levels. Init takes the model a drawing refers
 * to if there is no main source yet, so a source that is to be the main one must be set before it.
 * GetItems turns the sources into labelled rows, and the kind and path of a row lead
 * GetCustomNames back to the document.
 */
#include "Command/Text/PropertySources.h"

#include "Command/Text/Fields/Resources.h"
#include "Command/Text/TextFormater.h"
#include "JAx/Message.h"
#include "KU/PropertyManager.h"
#include "QvSrv/Document/DTUtil.h"
#include "QvSrv/Document/DrawingInterfaces.h"
#include "ZOSrv/App.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Util.h"
#include "ky/Assembly/OccurrencePath.h"

#include <algorithm>

namespace {

using Options = QVxTextFormaterOptions;
using Formater = QVxTextFormater;

// The path must not be empty, since its last id is removed: {4, 7} becomes {4}. The caller checks
// this.
YAZxPassiveOccPath GetParent(const YAZxPassiveOccPath& path)
{
    std::vector<uint32_t> ids = path.GetInstanceIds();
    ids.pop_back();
    return YAZxPassiveOccPath(std::move(ids));
}

// Keeps the order of the names already there and appends the missing ones, so earlier documents
// come first. Names are compared exactly, including case.
void AddNew(std::vector<std::wstring>& names, const std::vector<std::wstring>& others)
{
    for (const std::wstring& name : others)
        if (std::ranges::find(names, name) == names.end())
            names.push_back(name);
}

bool HasCustomProperties(const ZOxSceneDoc* document)
{
    return document && !QVxDTUtil::GetCustPropIDs(document->GetTQuDb()).empty();
}

} // namespace

// --- Models ----------------------------------------------------------------------------------------------------------

ZOxSceneDoc* QVxPropertySources::FindDocument(const YAZxRep* model)
{
    // Models are matched by their underlying document, so a different YAZxRep of the same document
    // is found too. A null model gives null without a search.
    const ZOxApp* const app = model ? ZOxUtil::GetApp() : nullptr;
    return app ? app->FindDocument(
                     [model](const ZOxSceneDoc& each) { return each.GetYAZxRep()->Document() == model->Document(); })
               : nullptr;
}

ZOxSceneDoc* QVxPropertySources::FindTarget(const ModelSource& source)
{
    ZOxSceneDoc* const document = FindDocument(source.first);
    // An empty path means the model itself. Otherwise the path is followed from the root
    // component, and the document of the component at its end is the target.
    if (!document || source.second.IsEmpty())
        return document;
    const KYxOccurrencePath path = KYxOccurrenceUtil::GetPath(KYxComponent::Of(document->GetTQuDb()), source.second);
    return KAxDocUtil::DocumentOf(KYxOccurrenceUtil::GetComponent(path));
}

size_t QVxPropertySources::SizeOfParent(const YAZxPassiveOccPath& path, const YAZxPassiveOccPath& other)
{
    // Counts the leading ids that both paths share: {1, 2, 3} and {1, 2, 5, 6} give 2. The paths
    // may differ in length.
    const std::vector<uint32_t>& ids = path.GetInstanceIds();
    return size_t(std::ranges::mismatch(ids, other.GetInstanceIds()).in1 - ids.begin());
}

size_t QVxPropertySources::FindPathMark(const ModelSource& source) const
{
    // Finds how many levels at the end of the path no known source covers. With {1, 2} as the main
    // path, {1, 3, 4} shares one id and gives 2; once {1, 3} has been added it gives 1. A path
    // that lies wholly within a known one gives 0.
    size_t known = SizeOfParent(source.second, m_main.second);
    for (const AddedSource& added : m_added)
        known = std::max(known, SizeOfParent(source.second, added.source.second));
    return source.second.GetInstanceIds().size() - known;
}

const QOxDrawUtil* QVxPropertySources::Drawings()
{
    return TQu::StaticInterfaceSet().Find<QOxDrawUtil>(JAxGuidForQOxDrawUtil);
}

void QVxPropertySources::SetModelPropertySourceDoc(const ModelSource& source)
{
    // A main source without a model is replaced by the next source. After that, a source with no
    // new levels is dropped, and for the others the count is kept as the limit of rows they may
    // add.
    if (!m_main.first)
        m_main = source;
    else if (const size_t levels = FindPathMark(source))
        m_added.push_back({source, levels});
}

void QVxPropertySources::Init(ZOxSceneDoc* document, uint32_t options)
{
    m_document = document;
    m_options = options;
    if (!document)
        return;
    // A main source set by the opener takes precedence over the model the drawing refers to.
    if (const QOxDrawUtil* drawings = Drawings(); drawings && !m_main.first)
        m_main.first = drawings->GetReferencedModel(*document);

    const auto* drawing = TQu::InterfaceSet(document->GetTQuDb()).Find<QOxDrawingOptions>(JAxGuidForQOxDrawingOptions);
    const std::wstring file = drawing ? drawing->GetPropertySourceFile() : std::wstring();
    ZOxSceneDoc* additional = nullptr;
    // The additional document is optional: without a file name, or if loading fails, the other
    // sources are used alone. m_keepsOpen is stored next to m_additional because the document is
    // read long after this call.
    if (!file.empty() && KAxUtil::GetDocManager()->LoadDocument(file, additional).IsOk()) {
        m_additional = additional;
        m_keepsOpen = KAxUtil::GetDocManager()->KeepOpen(*additional);
    }
}

// --- The list of sources ---------------------------------------------------------------------------------------------

std::vector<QVxPropertySources::NamedItem> QVxPropertySources::GetItems(int category) const
{
    std::vector<NamedItem> items;
    switch (category) {
    case Formater::GeneralProperties:
    case Formater::CustomProperties:
        // The drawing's row has a kind counted from GeneralProperties, so 0 for the general ones,
        // while the model rows carry the category itself. GetCustomNames relies on this: for a
        // kind other than CustomProperties it goes straight to the names of m_document.
        if (m_options & Options::OffersDrawing && !(m_options & Options::HidesNames))
            items.push_back({GetDrawingSourceName(), {.kind = category - Formater::GeneralProperties}});
        // With occurrence levels there is a row for each level of the main and added paths.
        // Otherwise one row stands for the main source, and it has no path.
        if (m_options & Options::OffersOccurrenceLevels && !(m_options & Options::HidesNames))
            std::ranges::move(GenerateSourceItemsForAttachedPath(category), std::back_inserter(items));
        else
            items.push_back({GetModelSourceName(category, m_main), {.kind = category}});
        break;
    case Formater::DrawingInfo:
    case Formater::Sheet:
    case Formater::View:
        items.push_back({GetDrawingSourceName(), {.kind = category}});
        break;
    case Formater::ExternalSet:
    case Formater::Physical:
    case Formater::SheetMetal:
    case Formater::ModelConfiguration:
        // The main source's row has no path, while those of the added sources carry theirs to tell
        // them apart.
        items.push_back({GetModelSourceName(category, m_main), {.kind = category}});
        for (const AddedSource& added : m_added)
            items.push_back(
                {GetModelSourceName(category, added.source), {.kind = category, .path = added.source.second}});
        break;
    case Formater::PartsList:
        // Without a document or the drawing interface there are no rows. A list whose component
        // has no name still gets a visible label.
        if (const QOxDrawUtil* drawings = m_document ? Drawings() : nullptr)
            for (const QOxDrawUtil::LocalBOM& list : drawings->GetLocalBOMs(*m_document))
                items.push_back(
                    {list.component.empty() ? L"???" : list.component, {.kind = category, .partsList = list.id}});
        break;
    default:
        break;
    }
    return items;
}

std::wstring QVxPropertySources::GetDrawingSourceName() const
{
    // The label is empty when the drawing isn't offered, but GetItems still adds such a row for
    // the drawing categories.
    if (!(m_options & Options::OffersDrawing))
        return {};
    std::wstring label = JAxUtil::LoadJAxMessage(MSG_TEXT_SOURCE_DRAWING);
    if (m_document && !(m_options & Options::HidesNames))
        label += L" " + m_document->GetTitle();
    return label;
}

std::wstring QVxPropertySources::GetModelSourceName(int category, const ModelSource& source) const
{
    const bool namesModel = m_options & Options::NamesModel;
    const bool usesPath = m_options & Options::UsesOccurrencePath;
    if (!namesModel && !usesPath)
        return {};
    // UsesOccurrencePath decides between component and model wording, and NamesModel then adds the
    // model to the component. With neither option the label has been left empty above.
    std::wstring label = JAxUtil::LoadJAxMessage(!usesPath    ? MSG_TEXT_SOURCE_MODEL
                                                 : namesModel ? MSG_TEXT_SOURCE_COMPONENT_MODEL
                                                              : MSG_TEXT_SOURCE_COMPONENT);
    // Without occurrence paths the plain document title is appended. With them, custom properties
    // are labelled by the instance's name and other categories by the title of its document.
    AppendModelName(label, source, !usesPath, usesPath && category == Formater::CustomProperties);
    return label;
}

void QVxPropertySources::AppendModelName(std::wstring& label, const ModelSource& source, bool isPlain,
                                         bool isCustom) const
{
    if (m_options & Options::HidesNames)
        return;
    const ZOxSceneDoc* document = FindDocument(source.first);
    if (!isPlain && !source.second.IsEmpty()) {
        const TQuRef<KYxComponentInstance> instance =
            document ? KYxOccurrenceUtil::GetPath(KYxComponent::Of(document->GetTQuDb()), source.second).Last()
                     : nullptr;
        const ZOxSceneDoc* const shown = instance ? KAxDocUtil::OriginalOf(instance->GetComponent()) : nullptr;
        // The instance's name is enough for custom properties, while the others also need a
        // document for the title. If what is needed can't be found, the label stays without a
        // name.
        if (!instance || (!isCustom && !shown))
            return;
        label += L" " + (isCustom ? instance->GetName() : shown->GetTitle());
        if (!instance->GetModelState().empty())
            label += L" (" + instance->GetModelState() + L")";
        return;
    }
    // Only NamesModel allows the text's own document to stand in for a model that has no document.
    if (!document && m_options & Options::NamesModel)
        document = m_document;
    if (document)
        label += L" " + document->GetTitle();
}

std::vector<QVxPropertySources::ModelSource>
QVxPropertySources::GetAllModelPropertySources(const ModelSource& source) const
{
    std::vector<ModelSource> sources;
    if (!source.first)
        return sources;
    sources.push_back(source);
    // Climbs from the occurrence to the root: {1, 2} gives {1, 2}, {1} and the empty path. The
    // test for an empty path ends the climb before GetParent could be called on it. Without
    // occurrence levels only the given source is returned.
    while (m_options & Options::OffersOccurrenceLevels && !sources.back().second.IsEmpty())
        sources.emplace_back(source.first, GetParent(sources.back().second));
    return sources;
}

std::vector<QVxPropertySources::NamedItem>
QVxPropertySources::GenerateSourceItemsForAttachedPath(const ModelSource& source, int category, size_t limit,
                                                       bool isMain) const
{
    const std::vector<ModelSource> sources = GetAllModelPropertySources(source);
    // Without a model there is still one row, with a general label and no path, so that the
    // category can be chosen.
    if (sources.empty())
        return {{JAxUtil::LoadJAxMessage(MSG_TEXT_SOURCE_COMPONENT), {.kind = category}}};
    std::vector<NamedItem> items;
    for (const ModelSource& each : sources) {
        // The sources run from the deepest level upwards, so the limit keeps the new levels and
        // cuts off those that other sources list already. For {1, 3, 4} with a limit of 2, the
        // rows are {1, 3, 4} and {1, 3}.
        if (items.size() == limit)
            break;
        const size_t depth = each.second.GetInstanceIds().size();
        // A path of n ids yields n + 1 sources, so the attached component is the one with depth n.
        // For {1, 2} the depths 2, 1 and 0 become the component, level 1 and the top. The
        // component is tested first because a source with an empty path has depth 0 as well.
        std::wstring label = depth + 1 == sources.size() ? JAxUtil::LoadJAxMessage(MSG_TEXT_SOURCE_COMPONENT)
                             : depth == 0                ? JAxUtil::LoadJAxMessage(MSG_TEXT_SOURCE_TOP)
                                                         : JAxUtil::LoadJAxMessageN(MSG_TEXT_SOURCE_LEVEL, int(depth));
        AppendModelName(label, each, false, category == Formater::CustomProperties);
        Item item{.kind = category};
        // The main source's own component goes without a path, which GetCustomNames reads as the
        // main path. Its upper levels and all rows of added sources need theirs.
        if (!isMain || !items.empty())
            item.path = each.second;
        items.emplace_back(std::move(label), std::move(item));
    }
    std::ranges::reverse(items); // the top assembly first
    return items;
}

std::vector<QVxPropertySources::NamedItem> QVxPropertySources::GenerateSourceItemsForAttachedPath(int category) const
{
    // Main gets a limit that is never reached. Each group has been reversed by itself, so the
    // added rows follow the complete main group.
    std::vector<NamedItem> items = GenerateSourceItemsForAttachedPath(m_main, category, size_t(-1), true);
    for (const AddedSource& added : m_added)
        std::ranges::move(GenerateSourceItemsForAttachedPath(added.source, category, added.levels, false),
                          std::back_inserter(items));
    return items;
}

// --- Properties ------------------------------------------------------------------------------------------------------

bool QVxPropertySources::AreCustomPropertiesAvailable(const ZOxSceneDoc* document) const
{
    const auto hasAny = [this](const ModelSource& source) {
        // A property at any offered level counts, so an assembly above the attached component can
        // be enough.
        return std::ranges::any_of(GetAllModelPropertySources(source),
                                   [](const ModelSource& each) { return HasCustomProperties(FindTarget(each)); });
    };
    return HasCustomProperties(document) || HasCustomProperties(m_additional) || hasAny(m_main) ||
           std::ranges::any_of(m_added, hasAny, &AddedSource::source);
}

std::vector<std::wstring> QVxPropertySources::GetCustomNames(const Item& item) const
{
    std::vector<std::wstring> names;
    if (item.kind == Formater::CustomProperties) {
        // The additional document's names lead, and the model adds only those that are new.
        if (m_additional)
            names = QVxDTUtil::GetCustPropIDs(m_additional->GetTQuDb());
        if (const ZOxSceneDoc* model = FindTarget({m_main.first, item.path.value_or(m_main.second)}))
            AddNew(names, QVxDTUtil::GetCustPropIDs(model->GetTQuDb()));
    }
    // The text's own document is also the fallback for a model row when neither of the other
    // documents has custom properties.
    if (names.empty() && m_document)
        names = QVxDTUtil::GetCustPropIDs(m_document->GetTQuDb());
    return names;
}

std::vector<const ZOxSceneDoc*> QVxPropertySources::GetExternalDocuments(const ZOxSceneDoc* document) const
{
    // The order matters to the callers: the given document comes before the additional one and the
    // main model. Any of them may be null and is then left out.
    std::vector<const ZOxSceneDoc*> documents{document, m_additional, GetModelPropertySourceDoc()};
    std::erase(documents, nullptr);
    return documents;
}

std::vector<QVxPropertySources::ExternalSet> QVxPropertySources::GetExternalSets(const ZOxSceneDoc* document) const
{
    std::vector<ExternalSet> sets;
    for (const ZOxSceneDoc* each : GetExternalDocuments(document)) {
        std::vector<ExternalSet> more = QVxDTUtil::GetExternalPropIDs(each->GetTQuDb());
        // The given document's set is renamed so that it can be told from a set called "Piping
        // Style" in another document. GetExternalProperties looks sets up by these changed names,
        // so it needs the name as listed here.
        if (each == document)
            if (const auto piping = std::ranges::find(more, L"Piping Style", &ExternalSet::first); piping != more.end())
                piping->first = L"_Piping Style";
        std::ranges::move(more, std::back_inserter(sets));
    }
    return sets;
}

std::vector<QVxPropertySources::Property> QVxPropertySources::GetExternalProperties(const std::wstring& setName) const
{
    std::wstring id;
    // The search doesn't stop at the first match, so if several documents have a set with this
    // name, the id of the last one is used.
    for (const ExternalSet& set : GetExternalSets(m_document))
        if (set.first == setName)
            id = set.second;
    std::vector<Property> offered;
    if (id.empty())
        return offered;
    for (const ZOxSceneDoc* document : GetExternalDocuments(m_document)) {
        const KUxPropertyManager* const manager = KUxPropertyManager::Find(document->GetTQuDb());
        const KUxPropertySet* const set = manager ? manager->PropertySet(id) : nullptr;
        // A document without a manager or without this set is passed over by the test in the loop
        // condition.
        for (size_t i = 0; set && i < set->properties.size(); ++i) {
            const std::wstring& name = set->properties[i].name;
            // Names that begin with an underscore aren't offered. If two documents have the same
            // property, the first one counts, and the number stored with the name is its index in
            // that document's set.
            if (!name.starts_with(L"_") && std::ranges::find(offered, name, &Property::second) == offered.end())
                offered.emplace_back(int(i), name);
        }
    }
    return offered;
}
