// The change request with which scenarios define blocks and put blocks, texts and pictures into sketches.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/Sketch/PlanarSketch.h"

class SketchInsertRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(SketchInsertRequest)

public:
    enum class EWhat : int32_t // transcripts hold the numbers
    {
        Definition, // of a block
        Block,
        Text,
        Picture,
    };

    struct Definition
    {
        EWhat what = EWhat::Definition;
        TQuRef<KYxPlanarSketch> sketch{};
        std::vector<PkGePoint3d> places{}; // a block's lines lead from one to the next; of what is inserted its place
        std::wstring text{};               // the block's name, the text, or the picture's file
        double size = 0;                   // a block's angle, the height of letters, a picture's width
    };

    SketchInsertRequest() : SketchInsertRequest(Definition()) {}
    explicit SketchInsertRequest(Definition definition);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    JAxResult Define();
    JAxResult Insert(ZOxSceneDoc& document);

    Definition m_definition;
};
