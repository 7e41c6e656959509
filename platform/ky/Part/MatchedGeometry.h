// Faces, edges and loops of bodies that the browser lists, found again when their body was recomputed.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "ky/Part/Body.h"

class KYxMatchedEntity : public KYxNode
{
    TQU_META(KYxMatchedEntity)

public:
    explicit KYxMatchedEntity(const TQuRef<KYxBody>& body = {}, const _GeomId& entity = {});

    const TQuRef<KYxBody>& GetBody() const { return m_body; }

protected:
    VYxENTITY Find() const; // as it is now; empty when the body no longer has it

private:
    TQuValue<TQuRef<KYxBody>> m_body{this, {}, "body"};
    TQuValue<_GeomId> m_entity{this, {}, "entity"};
};

class KYxMatchedFace : public KYxMatchedEntity
{
    TQU_META(KYxMatchedFace)

public:
    explicit KYxMatchedFace(const TQuRef<KYxBody>& body = {}, const _GeomId& entity = {});
    std::vector<VYxFACE> GetFaces() const;
};

class KYxMatchedEdge : public KYxMatchedEntity
{
    TQU_META(KYxMatchedEdge)

public:
    explicit KYxMatchedEdge(const TQuRef<KYxBody>& body = {}, const _GeomId& entity = {});
    std::vector<VYxEDGE> GetEdges() const;
};

class KYxMatchedLoop : public KYxMatchedEntity
{
    TQU_META(KYxMatchedLoop)

public:
    explicit KYxMatchedLoop(const TQuRef<KYxMatchedFace>& face = {}, const _GeomId& entity = {});
    std::vector<VYxLOOP> GetLoops() const;

    // --- For other modules
    const TQuRef<KYxMatchedFace>& GetMatchedFace() const { return m_face; }

private:
    TQuValue<TQuRef<KYxMatchedFace>> m_face{this, {}, "face"};
};
