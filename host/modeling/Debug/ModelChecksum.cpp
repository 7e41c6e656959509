/*
 * Turns the model of a document into a tree of XML elements, and compares two such trees. The
 * calculation starts at the document's component and adds its parameters, steps, bodies,
 * instances, constraints and properties; for an assembly it calls itself for the component of each
 * instance, with one shared occurrence path that grows and shrinks on the way. The comparison
 * first checks both trees against the schema and only then walks them side by side, pairing
 * children by element and name instead of position. The schema also decides whether an attribute
 * is compared as numbers, as shapes or as plain text.
 */
#include "Debug/ModelChecksum.h"

#include "KU/PropertyManager.h"
#include "Vy-Qoj/Checksum.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Assembly/AssyConstraint.h"
#include "ky/Part/Appearances.h"
#include "ky/Part/Part.h"

#include <map>
#include <sstream>

// --- Calculation -----------------------------------------------------------------------------------------------------

namespace {
// Writes the numbers with spaces between them and up to 12 significant digits. The classic locale
// keeps the decimal point the same on each machine. Anything smaller than 1e-9 in size becomes a
// plain 0, which removes rounding noise and negative zeros: 1, -1e-12 and 2.5 give "1 0 2.5".
std::wstring WriteNumbers(std::initializer_list<double> numbers)
{
    std::wostringstream text;
    text.imbue(std::locale::classic());
    text.precision(12);
    for (const double number : numbers)
        text << (text.tellp() > 0 ? L" " : L"") << (std::abs(number) < 1e-9 ? 0 : number);
    return text.str();
}

KUxXmlElement DescribeNamed(const wchar_t* kind, const std::wstring& name)
{
    KUxXmlElement element(kind);
    element[L"name"] = name;
    return element;
}

// Numbers go to one attribute and texts and truth values to another, so that the schema can ask
// for a tolerance for the numbers alone. A parameter of some other type gets only its name.
KUxXmlElement Describe(const TQuRef<KYxScalar>& parameter)
{
    KUxXmlElement element = DescribeNamed(L"parameter", parameter->GetName());
    if (const auto real = TQuRefCast<KYxReal>(parameter))
        element[L"value"] = WriteNumbers({real->GetValue()});
    else if (const auto text = TQuRefCast<KYxSimpleString>(parameter))
        element[L"text"] = text->GetValue();
    else if (const auto boolean = TQuRefCast<KYxBool>(parameter))
        element[L"text"] = boolean->GetValue() ? L"true" : L"false";
    return element;
}

// What a sketch holds has names that end in numbers of objects. Here these count only what the sketch holds. What a
// text reads is the user's own.
std::wstring RenumberNames(const std::wstring& line, std::map<std::wstring, std::wstring>& names)
{
    constexpr std::wstring_view kDigits = L"0123456789";
    // Without " reads " the search gives npos, the largest value, and the minimum is the whole
    // line. Otherwise names that open behind that word stay as they are.
    const size_t end = std::min(line.find(L" reads "), line.size());
    std::wstring text;
    size_t done = 0;
    // Only the first quoted name of a line can get a new number; later ones are just looked up. If
    // the first line begins with "Line47" and also names "Point12", it becomes "Line1" and
    // "Point12" stays. If the next line begins with "Point12", that becomes "Point2", and a later
    // "Line47" again reads "Line1". The count runs over all kinds of names together.
    for (bool isFirst = true;; isFirst = false) {
        const size_t opening = line.find(L'"', done);
        const size_t closing = opening < end ? line.find(L'"', opening + 1) : line.npos;
        // No further name, or a quote that is not closed: the rest of the line is copied
        // unchanged.
        if (closing == line.npos)
            return text + line.substr(done);
        const std::wstring name = line.substr(opening + 1, closing - opening - 1);
        // The name without its trailing digits. For a name of digits only the search gives npos,
        // which plus one is 0, so the kind is empty and just the new number remains.
        const std::wstring kind = name.substr(0, name.find_last_not_of(kDigits) + 1);
        // A name that already has a number keeps it, since try_emplace does not overwrite.
        if (isFirst && kind != name)
            names.try_emplace(name, kind + std::to_wstring(names.size() + 1));
        const auto found = names.find(name);
        text += line.substr(done, opening + 1 - done) + (found != names.end() ? found->second : name) + L'"';
        done = closing + 1;
    }
}

// The first line of a description is about the node itself, the others are about what it holds.
template <class Node> KUxXmlElement DescribeStep(const Node& node)
{
    KUxXmlElement element = DescribeNamed(L"feature", node.GetName());
    std::wistringstream description(node.Describe());
    std::getline(description, element[L"is"]);
    // The names last for one step, so the numbering starts at 1 again in the next and a change in
    // one sketch does not shift the others.
    std::map<std::wstring, std::wstring> names;
    for (std::wstring line; std::getline(description, line);)
        element.push_back(KUxXmlElement(L"content"))[L"is"] = RenumberNames(line, names);
    // The attribute is there only for a step that does not take part. One that is both suppressed
    // and excluded is told as "behind the end".
    if (!node.IsUnsuppressed() || node.IsExcluded())
        element[L"state"] = node.IsExcluded() ? L"behind the end" : L"suppressed";
    return element;
}

KUxXmlElement Describe(const KYxBody& body, const ChecksumOptions& options, const KYxOccurrencePath& path)
{
    KUxXmlElement element = DescribeNamed(L"body", body.GetName());
    const VYxBODY geometry = body.GetGeometry();
    element[L"shape"] = FromUtf8(vyx::entity_checksum({&geometry, 1}));
    // Without this option neither the body nor its faces mention appearances, so checksums that
    // are to be compared need the same options.
    if (!options.hasAppearances)
        return element;
    const std::wstring ofBody = KYxShownAppearance::Of(body, {}, path).GetName();
    element[L"appearance"] = ofBody;
    // Only faces that look different from their body get an element, but the number counts all of
    // them: if just the third face differs, there is one element, named "3". The order in which
    // the faces are listed is therefore part of the checksum.
    for (int number = 0; const VYxFACE& face : vyx::get_all_faces(geometry)) {
        ++number;
        if (const std::wstring ofFace = KYxShownAppearance::Of(body, face, path).GetName(); ofFace != ofBody)
            element.push_back(DescribeNamed(L"face", std::to_wstring(number)))[L"appearance"] = ofFace;
    }
    return element;
}

// The faces that it holds are told by where the components are: their names have object numbers.
KUxXmlElement Describe(const KYxAssyConstraint& constraint)
{
    KUxXmlElement element = DescribeNamed(L"constraint", constraint.GetName());
    // Indexed by the distance from Mate, so the order must be that of the enumeration's values
    // from Mate on.
    static constexpr const wchar_t* kTypes[]{L"mate", L"flush", L"angle", L"tangent", L"insert"};
    std::wstring& text = element[L"is"];
    text = kTypes[constraint.GetType() - KYxAssyConstraint::Mate];
    // Gives a text such as "mate Block nothing d12": the type, the node of each reference or
    // "nothing" where there is none, and last the name of the value's parameter, not its number.
    for (const KYxWorkReference& reference : constraint.GetReferences())
        text += L" " + (reference.node ? reference.node->GetName() : L"nothing");
    if (const TQuRef<KYxReal> value = constraint.GetValue())
        text += L" " + value->GetName();
    if (constraint.IsSuppressed())
        element[L"state"] = L"suppressed";
    return element;
}

// Declared early because this and the description of an instance call each other, once for each
// level of an assembly.
void AddModel(KUxXmlElement& element, const TQuRef<KYxComponent>& component, const ChecksumOptions& options,
              KYxOccurrencePath& path);

KUxXmlElement Describe(const TQuRef<KYxComponentInstance>& instance, const ChecksumOptions& options,
                       KYxOccurrencePath& path)
{
    KUxXmlElement element = DescribeNamed(L"component", instance->GetName());
    const PkGeMatrix3d& place = instance->GetPosition();
    // The first three rows of the matrix, row by row; the fourth is left out.
    element[L"place"] = WriteNumbers({place(0, 0), place(0, 1), place(0, 2), place(0, 3), place(1, 0), place(1, 1),
                                      place(1, 2), place(1, 3), place(2, 0), place(2, 1), place(2, 2), place(2, 3)});
    const TQuRef<KYxComponent>& component = instance->GetComponent();
    // Returns before the path is touched, so that each push below has its pop. A suppressed
    // instance is told as such even when its component is not loaded either.
    if (instance->IsSuppressed() || !component) {
        element[L"state"] = instance->IsSuppressed() ? L"suppressed" : L"not loaded";
        return element;
    }
    // What a component looks like can depend on where it is used, so the instance must be on the
    // path while its appearance and its content are described. It is taken off again before the
    // next instance, which starts from the same parent.
    path.Push(instance);
    if (options.hasAppearances)
        element[L"appearance"] = KYxShownAppearance::Of(component, path).GetName();
    if (options.hasComponents)
        AddModel(element, component, options, path);
    path.Pop();
    return element;
}

void AddModel(KUxXmlElement& element, const TQuRef<KYxComponent>& component, const ChecksumOptions& options,
              KYxOccurrencePath& path)
{
    // Empty entries and internal parameters are left out.
    for (const auto& [id, parameter] : component->GetFragment()->GetVariables())
        if (parameter && !parameter->IsInternalParameter())
            element.push_back(Describe(parameter));
    for (const TQuRef<KYxFeature>& feature : component->GetAllFeatures())
        element.push_back(DescribeStep(*feature));
    for (const TQuRef<KYxFollower>& follower : component->GetFollowers())
        element.push_back(DescribeStep(*follower));
    // Bodies without faces are skipped.
    if (const auto part = TQuRefCast<KYxPart>(component))
        for (const TQuRef<KYxBody>& body : part->GetBodies())
            if (!vyx::get_all_faces(body->GetGeometry()).empty())
                element.push_back(Describe(*body, options, path));
    if (const auto assembly = TQuRefCast<KYxAssembly>(component)) {
        for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances())
            element.push_back(Describe(instance, options, path));
        for (const TQuRef<KYxAssyConstraint>& constraint : assembly->GetConstraints())
            element.push_back(Describe(*constraint));
    }
    // Looked up in the database of this component, not of the document, so each component of an
    // assembly brings its own properties. Where there is no manager, none are written.
    const auto* const properties =
        options.hasProperties ? KUxPropertyManager::Find(*TQu::DatabaseOf(component)) : nullptr;
    if (!properties)
        return;
    // The name joins set and property, as properties of different sets can be called the same. A
    // property without a name is told by its number: 5 in the set "User" gives "User/5".
    for (const KUxPropertySet& set : properties->GetPropertySets())
        for (const KUxProperty& property : set.properties)
            element.push_back(DescribeNamed(
                L"property",
                set.name + L"/" + (property.name.empty() ? std::to_wstring(property.id) : property.name)))[L"value"] =
                property.value;
}
} // namespace

KUxXmlElement CalculateChecksum(const ZOxSceneDoc& document, const ChecksumOptions& options)
{
    KUxXmlElement checksum(L"checksum");
    const TQuRef<KYxComponent> component = KYxComponent::Of(document.GetTQuDb());
    checksum[L"kind"] = TQuRefCast<KYxAssembly>(component) ? L"assembly" : L"part";
    // Starts empty, for the document's own component, and is empty again when AddModel returns. A
    // document without a component gives a checksum without children.
    KYxOccurrencePath path;
    if (component)
        AddModel(checksum, component, options, path);
    return checksum;
}

// --- Comparison ------------------------------------------------------------------------------------------------------

namespace {
// Compares word by word, and both texts must have equally many words. Equal words pass without
// being read as numbers; others must be numbers as a whole. The tolerance is absolute up to 1 and
// relative above: 1000 and 1000.0005 are the same, as 0.0005 is below 0.001, but 0 and 0.00001 are
// not.
bool HaveSameNumbers(const std::wstring& first, const std::wstring& second)
{
    std::wistringstream firstWords(first), secondWords(second);
    for (std::wstring a, b;;) {
        const bool hasFirst = bool(firstWords >> a), hasSecond = bool(secondWords >> b);
        if (!hasFirst || !hasSecond)
            return hasFirst == hasSecond;
        if (a == b)
            continue;
        wchar_t *endOfA = nullptr, *endOfB = nullptr;
        const double x = std::wcstod(a.c_str(), &endOfA), y = std::wcstod(b.c_str(), &endOfB);
        constexpr double kTolerance = 1e-6;
        // Written as a negation so that NaN, for which each comparison is false, counts as a
        // difference.
        if (*endOfA || *endOfB || !(std::abs(x - y) <= kTolerance * std::max({1.0, std::abs(x), std::abs(y)})))
            return false;
    }
}

// Holds the rules of one schema and gathers one report. Validate has to accept both trees before
// Compare, which relies on their elements being known.
class Comparison
{
public:
    explicit Comparison(const KUxXmlElement& schema)
    {
        // The schema has two levels: elements, and in them their attributes with the way to
        // compare them. An element gets known through its attributes, so one that is listed
        // without any is not entered.
        for (const KUxXmlElement& element : schema.GetChildren())
            for (const KUxXmlElement& attribute : element.GetChildren())
                m_known[element.attribute_value(L"name")][attribute.attribute_value(L"name")] =
                    attribute.attribute_value(L"compare");
    }

    void Compare(const KUxXmlElement& first, const KUxXmlElement& second, const std::wstring& where)
    {
        CompareAttributes(first, second, where);
        const Children before = ListChildren(first), after = ListChildren(second);
        // A child without a counterpart gives a single entry; what it holds is not walked. Those
        // in both trees are compared here, so the second loop only looks for what is new.
        for (const auto& [name, child] : before)
            if (const auto found = after.find(name); found != after.end())
                Compare(*child, *found->second, where + L"/" + name);
            else
                Add(where + L"/" + name, L"missing in the second", Describe(*child), {});
        for (const auto& [name, child] : after)
            if (!before.contains(name))
                Add(where + L"/" + name, L"missing in the first", {}, Describe(*child));
    }

    // False, with an entry in the report, when it holds something that the schema lacks.
    bool Validate(const KUxXmlElement& element, const wchar_t* which)
    {
        const auto known = m_known.find(element.GetName());
        // The iterator may be used only while this is true: the conjunction below stops before it
        // touches an unknown element.
        bool isValid = known != m_known.end();
        for (const auto& [name, value] : element.GetAttributes())
            isValid = isValid && known->second.contains(name);
        if (!isValid)
            Add(element.GetName(), std::wstring(L"not in the schema: ") + which, {}, {});
        // The children are checked only if the element itself is valid, and the first bad one ends
        // the search, so a checksum adds at most one entry.
        return isValid && std::ranges::all_of(element.GetChildren(),
                                              [&](const KUxXmlElement& child) { return Validate(child, which); });
    }

    const KUxXmlElement& GetReport() const { return m_report; }

private:
    using Children = std::map<std::wstring, const KUxXmlElement*>;

    // By what they are, and which one of that name.
    static Children ListChildren(const KUxXmlElement& element)
    {
        Children children;
        for (const KUxXmlElement& child : element.GetChildren()) {
            std::wstring name = child.GetName();
            if (child.attribute_exists(L"name"))
                name += L" " + child.attribute_value(L"name");
            // Children that share a name are told apart by their order: three features called Hole
            // are "feature Hole", "feature Hole (2)" and "feature Hole (3)". The map points into
            // the element, which must outlive it.
            std::wstring free = name;
            for (int number = 2; !children.emplace(free, &child).second; ++number)
                free = name + L" (" + std::to_wstring(number) + L")";
        }
        return children;
    }

    // Joins the values without the names of their attributes. The name is left out because it is
    // already in the path of the entry.
    static std::wstring Describe(const KUxXmlElement& element)
    {
        std::wstring text;
        for (const auto& [name, value] : element.GetAttributes())
            if (name != L"name")
                text += (text.empty() ? L"" : L", ") + value;
        return text;
    }

    void CompareAttributes(const KUxXmlElement& first, const KUxXmlElement& second, const std::wstring& where)
    {
        // Goes by what the schema lists, so an attribute that only one side has is noticed too.
        // Any way other than "numbers" and "shapes" means equal text.
        for (const auto& [name, how] : m_known[first.GetName()]) {
            const std::wstring before = first.attribute_value(name), after = second.attribute_value(name);
            const bool isSame = how == L"numbers" ? HaveSameNumbers(before, after)
                                : how == L"shapes"
                                    ? vyx::compare_entity_checksums(ToUtf8(after), ToUtf8(before)).empty()
                                    : before == after;
            if (!isSame)
                Add(where, name, before, after);
        }
    }

    void Add(const std::wstring& where, const std::wstring& what, const std::wstring& first, const std::wstring& second)
    {
        KUxXmlElement& difference = m_report.push_back(KUxXmlElement(L"difference"));
        difference[L"where"] = where;
        difference[L"what"] = what;
        difference[L"first"] = first;
        difference[L"second"] = second;
    }

    std::map<std::wstring, std::map<std::wstring, std::wstring>> m_known; // how attributes are compared, by element
    KUxXmlElement m_report{L"report"};
};
} // namespace

KUxXmlElement CompareChecksums(const KUxXmlElement& first, const KUxXmlElement& second, const KUxXmlElement& schema)
{
    Comparison comparison(schema);
    const bool isFirstValid = comparison.Validate(first, L"the first checksum");
    const bool isSecondValid = comparison.Validate(second, L"the second checksum");
    // Both were checked even if the first failed, so the report can name a problem in each. It
    // holds either such problems or differences, not both.
    if (isFirstValid && isSecondValid)
        comparison.Compare(first, second, first.GetName());
    return comparison.GetReport();
}
