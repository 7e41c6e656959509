// What commands, dialogs and the model browser ask about the analyses of a document.
#pragma once

#include "QvSrv/Analysis/AnalysisData.h"

class VOxTSBodyDLNode;

class VOxSelection;
class ZOxSelectionSet;

class QVxATCommon
{
public:
    // The part that the user edits, also in the place where an assembly has it. False when he edits something else.
    static bool IsATContext(ZOxSceneDoc*& document);
    // CE: geometry outside of features is edited, see QOxExplicitEnvr. CRE: analyses are shown, and not stored.
    static bool IsInCE(const ZOxSceneDoc* document);
    static bool IsInCRE(const ZOxSceneDoc* document);
    static void SetInCRE(const ZOxSceneDoc* document);                      // null: none is any more
    static std::vector<VYxFACE> GetCEAllFaces(const ZOxSceneDoc* document); // of all collectors
    static std::vector<VYxBODY> GetCEAllWires(const ZOxSceneDoc* document);
    // Adds the faces of the bodies that the group lists, and with edges those of its wires too.
    static void AddGroupSelection(ZOxSelectionSet& selections, const SmartPtr<VOxSelection>& group, bool withEdges);
    static void ClearATCEAttribute(const QVxATData& data);  // what isn't stored is no longer shown
    static void RemoveCurvatureNode(const QVxATData& data); // the same of combs
    static TQuRef<VOxTSBodyDLNode> GetTSBodyNode(const TQuRef<QIxPartNode>& part); // empty: it has no freeform body
    static bool IsInTSpline(const ZOxSceneDoc* document);
    static bool IsAnalysisTypeAvailableInTSpline(const TQuRef<VOxAnalysisSetup>& setup);

    // "Zebra1", "Zebra2", …: the first that is free.
    static std::wstring CreateName(const ZOxSceneDoc* document, QVxATData::ATTYPE type);
    static std::wstring CreateName(const KYxComponent& part, VOxAnalysisStyle::EKind kind);
    static VOxAnalysisStyle::EKind GetKind(QVxATData::ATTYPE type);

    static TQuRef<VOxAnalysisSetup> GetAT(const ZOxSceneDoc* document,
                                          const std::wstring& name);          // empty: there is none
    static TQuRef<VOxAnalysisSetup> GetActiveAT(const ZOxSceneDoc* document); // the same
    static bool IsATExisting(const ZOxSceneDoc* document);
    static bool IsATVisible(const ZOxSceneDoc* document);
};
