// The nodes of one component: found by id, and parameters by name.
#pragma once

#include "WyKernel/NamingTexts.h"
#include "WyKernel/Real.h"
#include "WyKernel/SimpleParameters.h"
#include "WyKernel/UnitManager.h"

#include <set>

class KYxFragment : public TQuIDed
{
    TQU_META(KYxFragment)

public:
    explicit KYxFragment(const TQuRef<TQuIDed>& owner = {}, const TQuRef<KYxUnitManager>& units = {});

    void BelongTo(const TQuRef<TQuIDed>& owner, const TQuRef<KYxUnitManager>& units); // of one that was made without
    TQuRef<TQuIDed> GetOwner() const { return m_owner; } // the component whose nodes these are
    TQuRef<KYxUnitManager> GetUnitManager() const { return m_units; }
    TQuRef<KYxNode> GetNode(uint32_t nodeId) const; // empty when there is none

    template <class Node, class... Arguments> TQuRef<Node> New(Arguments&&... arguments)
    {
        TQuRef<Node> node = TQuNew<Node>(*GetSegment(), std::forward<Arguments>(arguments)...);
        Enter(*node);
        return node;
    }

    template <class Node> TQuRef<Node> NewFixed(uint32_t nodeId) // see TQuNewFixed
    {
        TQuRef<Node> node = TQuNewFixed<Node>(*GetSegment(), nodeId);
        Enter(*node);
        return node;
    }

    // --- Parameters, in the order in which they were made
    TQuRef<KYxScalar> FindVariable(const std::wstring& name) const; // case counts
    const std::map<uint32_t, TQuRef<KYxScalar>>& GetVariables() const { return m_variables.Get(); }
    // The name of the dimension with that number: d0, d1, …
    static std::wstring GetDimensionName(uint32_t number) { return L"d" + std::to_wstring(number); }
    // A parameter of a feature, with the next free name. The text is its expression.
    JAxResult NewDimension(std::wstring_view text, const KYxUnitComplex& unit, TQuRef<KYxReal>& real);
    // The same with a name that the caller has chosen.
    JAxResult NewDimension(const std::wstring& name, std::wstring_view text, const KYxUnitComplex& unit,
                           TQuRef<KYxReal>& real);
    JAxResult NewUserParameter(const std::wstring& name, std::wstring_view text, const KYxUnitComplex& unit,
                               TQuRef<KYxReal>& real);
    template <class Scalar> // a text, or what is true or false
    JAxResult NewUserParameter(const std::wstring& name, TQuRef<Scalar>& parameter)
    {
        const JAxResult error = CheckNewName(name);
        if (error.IsOk())
            List(*(parameter = New<Scalar>()), name, true);
        return error;
    }
    JAxResult CheckNewName(const std::wstring& name) const;   // whether a new parameter can have it
    std::wstring GetFreeName(const std::wstring& name) const; // "d0", or "d0_1" when that is taken

    // What several parameters get at once: in which order makes no difference, and what can't follow them in the end
    // has the value from before, and not one from in between. That is an error too.
    JAxResult ChangeTogether(const std::function<JAxResult()>& change);

    // The document has other units from now on, and so have its parameters. No value changes: numbers keep theirs.
    void ChangeUnits(const KYxUnitSystem& units);

    // --- The graph
    // Directly or through others, each before what depends on it; with a filter only over nodes that pass it.
    static std::vector<TQuRef<KYxNode>> GetAllDependents(const KYxNode& node, bool (*filter)(const KYxNode&) = nullptr);
    static std::vector<TQuRef<KYxNode>> GetImmediateDependents(const KYxNode& node);
    static std::vector<TQuRef<KYxNode>> GetImmediateDependencies(const KYxNode& node);
    static std::vector<TQuRef<KYxNode>> GetAllDependencies(const KYxNode& node); // directly or through others
    std::vector<TQuRef<KYxNode>> GetNodes() const;                               // in the order of their ids
    // Each comes after what it is computed from, and otherwise in the order of the ids.
    std::vector<TQuRef<KYxNode>> SortNodesComputeOrder(const std::vector<TQuRef<KYxNode>>& nodes) const;
    // Parameters that were changed since the model was computed last.
    const std::set<TQuRef<KYxNode>>& GetEdited() const { return m_edited; }
    void NoteEdited(KYxNode& parameter) { m_edited.emplace(&parameter); }
    void ForgetEdited() { m_edited.clear(); }
    // The nearest of that type among what the node is computed from, or only among what it is computed from directly.
    template <class Node> static TQuRef<Node> GetFirstTypePredecessor(const KYxNode& node)
    {
        return TQuRefCast<Node>(FindPredecessor(node, Node::_GetMeta(), true));
    }
    template <class Node> static TQuRef<Node> GetImmediateKindOfPredecessor(const KYxNode& node)
    {
        return TQuRefCast<Node>(FindPredecessor(node, Node::_GetMeta(), false));
    }

    // The node of another model that these were derived from; empty for a model of its own.
    const TQuRef<KYxNode>& GetProgenitorNode() const { return m_progenitor; }
    TQuRef<KYxFragment> GetParentFragment() const { return m_progenitor ? m_progenitor->GetFragment() : nullptr; }

    std::vector<TQuDumpRef> Dump_Children(int relation, std::wstring& label) const override;

    // --- For other modules
    void SetProgenitorNode(const TQuRef<KYxNode>& node) { m_progenitor = node; }

protected:
    bool IsWhole() const override { return m_owner && m_units; }
    void OnLoaded() override;

private:
    friend class KYxReal;
    friend class KYxScalar;

    struct Before
    {
        double value;
        bool keptValue;
    };

    static TQuRef<KYxNode> FindPredecessor(const KYxNode& node, const TQuMetaType* type, bool isAny);

    void MendDependencies();
    std::vector<KYxNamingTexts*> GetNamingTexts() const;
    void NoteBefore(const KYxReal& real);
    void Enter(KYxNode& node);
    void List(KYxScalar& parameter, const std::wstring& name, bool byUser);
    JAxResult NewReal(const std::wstring& name, std::wstring_view text, const KYxUnitComplex& unit, bool byUser,
                      TQuRef<KYxReal>& real);

    TQuValue<TQuRef<TQuIDed>> m_owner{this, {}, "owner"};
    TQuValue<TQuRef<KYxUnitManager>> m_units{this, {}, "units"};
    TQuOrderedMap<uint32_t, TQuRef<KYxScalar>> m_variables{this, "variables"};
    TQuOrderedMap<std::wstring, TQuRef<KYxScalar>> m_names{this, "names"};
    TQuValue<uint32_t> m_nextDimension{this, 0, "nextDimension"};
    TQuValue<TQuRef<KYxNode>> m_progenitor{this}; // of another document: never saved
    std::set<TQuRef<KYxNode>> m_edited;
    std::map<TQuRef<KYxNode>, Before>* m_before = nullptr; // of what ChangeTogether changes now
};
