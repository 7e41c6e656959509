// The triangles of what can be printed in 3D: all that can be seen of a document's bodies, and how they are shared out
// among files.
#pragma once

#include "KU/Selection.h"
#include "VOData/SceneContext.h"
#include "pkge232/BBox.h"

class ZOxSceneDoc;

class QVxDataManager
{
public:
    enum EOutputStructure
    {
        OneFile,
        FilePerPart, // each time that the part stands in the assembly
    };

    struct Facets
    {
        std::vector<PkGePoint3d> points{};
        std::vector<uint32_t> corners{}; // numbers of points, three for each facet; anticlockwise seen from outside
    };

    // What becomes a file: once, or several times in other places.
    struct Component
    {
        std::wstring name;
        std::vector<std::vector<size_t>> places{}; // the bodies in each, by their number

        size_t GetCount() const { return places.size(); }
    };

    static QVxDataManager* Instance();

    void InitBodiesData(ZOxSceneDoc* document); // as it is now
    void ClearData();
    bool HasDataOf(const ZOxSceneDoc* document) const;

    EOutputStructure GetOutputStructure() const { return m_structure; }
    void SetOutputStructure(EOutputStructure structure) { m_structure = structure; }
    bool GetSelectionFlag() const; // whether bodies are selected
    void SetSelectedBodiesOnly(bool only) { m_isSelectedOnly = only; }

    // Without what isn't printed. Empty when nothing is left, or the document isn't the one whose data is here.
    std::vector<Component> GetInstance(const ZOxSceneDoc* document, EOutputStructure structure) const;
    uint32_t CountFacets(const Component& component) const;           // of one file
    Facets GetFacets(const Component& component, size_t place) const; // as large as they are printed
    bool IsWhole(const Component& component) const; // otherwise a body has no triangles, or they leave it open
    bool CalculateMaxBBox(const ZOxSceneDoc* document, BBox& box) const; // of what is printed; false: nothing is

    void RestoreSelection(ZOxSceneDoc* document) const; // that the document had when its data was taken

private:
    struct Body
    {
        Facets facets;
        bool isWhole;
        uint32_t occurrence; // bodies of one part in one place have the same
        std::wstring part{};
        uint64_t partNumber; // the same in all places of the part
        bool isSelected;
    };
    struct Place
    {
        uint32_t occurrence = 0;
        std::wstring part{};
        uint64_t partNumber = 0;
    };

    void Collect(VOxSceneContext& context, VOxSceneNode& node, Place place);
    bool IsSelected(const VOxScenePath& path) const;
    bool IsPrinted(const Body& body) const { return body.isSelected || !m_isSelectedOnly; }

    uint64_t m_document = 0; // its serial number; 0: there is no data
    std::vector<Body> m_bodies;
    std::vector<SmartPtr<ZOxSelection>> m_selections;
    uint32_t m_occurrences = 0;
    EOutputStructure m_structure = OneFile;
    bool m_isSelectedOnly = false;
};
