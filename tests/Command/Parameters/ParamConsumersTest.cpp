/*
 * Checks which objects FindParameterConsumers reports for a parameter. The tests build small
 * dependency graphs in the fragment of a part, starting at the parameter A, and compare the
 * objects found with the ends of the chains. The order counts: results are expected in the order
 * in which the chains were made. Other cases use real solid features, whose dimensions are
 * parameters themselves.
 */
#include "Command/Parameters/ParamConsumers.h"

#include "WyKernel/Fragment.h"
#include "ky/Assembly/CompInterface.h"
#include "ky/Parameters/ParameterConsumers.h"
#include "ky/Part/Part.h"
#include "ky/Part/Pattern.h"
#include "ky/Part/SolidFeature.h"

namespace {

using Nodes = std::vector<TQuRef<KYxNode>>;

// Naming SetDependencies through a derived class gives a pointer to a member of KYxNode, which can
// then be called on a node of any kind, not just on a NodeAccess.
struct NodeAccess : KYxNode
{
    static void DependOn(KYxNode& node, const Nodes& sources) { (node.*&NodeAccess::SetDependencies)(sources); }
};

struct ParamConsumersTest : testing::Test
{
    ParamConsumersTest()
    {
        EXPECT_TRUE(fragment.NewUserParameter(L"A", L"1 mm", KYxUnitSimple::Metre, parameter).IsOk());
    }

    // Each node of the chain depends on the one before it, the first on the parameter.
    template <class... Kinds> TQuRef<KYxNode> Chain(TQuRef<KYxNode> node = {})
    {
        // An empty start means the parameter itself.
        if (!node)
            node = parameter;
        // Runs once for each kind, from left to right, and moves node on each time.
        // Chain<KYxRealToInt, KYxInt, KYxPattern>() thus hangs the pattern on the integer, that on
        // the conversion, and that on the parameter, and returns the pattern.
        const auto append = [&](const TQuRef<KYxNode>& next) {
            NodeAccess::DependOn(*next, {node});
            node = next;
        };
        (append(fragment.New<Kinds>()), ...);
        return node;
    }
    // The link depends on the parameter, but the target does not: it is reached only by following
    // the link. The target may be null.
    template <class Kind> void Name(const TQuRef<KYxNode>& target)
    {
        TQuRefCast<KYxConsumerLink>(Chain<Kind>())->SetTarget(target);
    }
    static Nodes FoundFor(const KYxScalar& parameter)
    {
        Nodes objects;
        for (const ParameterConsumer& consumer : FindParameterConsumers(parameter))
            objects.push_back(consumer.object);
        return objects;
    }
    Nodes Found() const { return FoundFor(*parameter); }

    // The order of these members matters, as each initializer uses the member before it.
    TQuDatabase database;
    TQuRef<KYxPart> part = KYxPart::Create(database);
    KYxFragment& fragment = *part->GetFragment();
    TQuRef<KYxReal> parameter;
};

} // namespace

TEST_F(ParamConsumersTest, HiddenNodesLeadToWhatTheUserKnows)
{
    Nodes known;
    known.push_back(Chain<KYxStateCollector, KYxStateCollector, KYxStateSet, KYxComponentPattern>());
    known.push_back(Chain<KYxLoftSet, KYxLoftWire, KYxStateCollector, KYxStateSet, KYxDirectFeature>());
    known.push_back(Chain<KYxRotator, KYxInt, KYxDirectFeature>());
    known.push_back(Chain<KYxDirectComposer, KYxTransform, KYxComponentPattern, KYxDirectFeature>());
    known.push_back(Chain<KYxAreaLoftPointInputsCollector, KYxInt, KYxDirectFeature>());
    known.push_back(Chain<KYxRealToInt, KYxInt, KYxPattern>());

    // Neither node depends on the parameter. What hangs on them is found only through the links
    // that name them.
    const TQuRef<KYxNode> hole = fragment.New<KYxInt>(), owner = fragment.New<KYxInt>();
    known.push_back(Chain<KYxDirectFeature>(hole));
    Name<KYxHolePlacement>(hole);
    known.push_back(Chain<KYxComponentPatternState, KYxComponentPattern>(owner));
    Name<KYxComponentPatternConstraint>(owner);
    known.push_back(Chain<KYxCompInterfaceConstraint>());
    EXPECT_EQ(Found(), known);

    // Chains that lead nowhere, and nodes that nobody knows.
    Chain<KYxLoftSet, KYxLoftWire, KYxInt>();
    Chain<KYxStateCollector, KYxStateSet>();
    Chain<KYxTransformer, KYxDirectFeature>();
    Chain<KYxInt>();
    Name<KYxPlaneConstraint>(hole);
    Name<KYxComponentPatternConstraint>({});
    EXPECT_EQ(Found(), known);
}

TEST_F(ParamConsumersTest, APatternWithIrregularSpacingStandsForAllThatFollows)
{
    const TQuRef<KYxNode> first = Chain<KYxRotator, KYxDirectFeature>();
    Chain<KYxPatternIrregularSpacing>(); // without a pattern it is nothing
    const TQuRef<KYxNode> pattern = Chain<KYxPatternIrregularSpacing, KYxPattern>();
    Chain<KYxRotator, KYxDirectFeature>();
    // The last chain is missing: once a pattern with irregular spacing is found, later consumers
    // are not listed, while the earlier one stays.
    EXPECT_EQ(Found(), (Nodes{first, pattern}));
}

TEST_F(ParamConsumersTest, AFeatureIsCalledLikeTheCollectorInWhichItStands)
{
    // Its dimensions become d0 to d2, those of the next solid d3 to d5.
    ASSERT_TRUE(KYxSolidFeature::Create(part, {.dimensions = {L"A", L"A", L"A"}}).IsOk());
    ASSERT_TRUE(KYxSolidFeature::Create(part, {.dimensions = {L"1 cm", L"1 cm", L"1 cm"}}).IsOk());
    const TQuRef<KYxReal> width = TQuRefCast<KYxReal>(fragment.FindVariable(L"d0"));
    const Nodes features = FoundFor(*width);
    ASSERT_EQ(features.size(), 1u);
    EXPECT_EQ(Found().size(), 3u); // d0, d1 and d2

    const TQuRef<KYxNode> other = FoundFor(*fragment.FindVariable(L"d3")).at(0);
    KYxNewAttribute<KYxBrowserCollectorChildAttribute>(*features[0], *features[0]->GetSegment(), other);
    EXPECT_EQ(FoundFor(*width), Nodes{other});
    const TQuRef<KYxNode> hidden = fragment.New<KYxDirectFeature>();
    KYxNewAttribute<KYxBrowserCollectorChildAttribute>(*other, *other->GetSegment(), hidden);
    // The only consumer of d3 now stands in the hidden node, so neither of the two is reported.
    EXPECT_TRUE(FoundFor(*fragment.FindVariable(L"d3")).empty());
}
