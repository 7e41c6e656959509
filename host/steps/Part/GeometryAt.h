// Geometry of the edited part by a point that lies on it.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "ky/Assembly/ComponentInstance.h"
#include "ky/WorkFeature/WorkReference.h"

#include <functional>

class Application;
class KYxBody;
class KYxPart;
class Words;

PkGePoint3d ReadPoint3(Words& words);

// The vertex, edge or face of a body whose borders hold the point. Of the faces that meet at an edge it is one from
// which the way leads off, and of these the one that looks up most. Without a node: there is none. The bodies are those
// of the part, unless others show them otherwise.
using GetShape = std::function<VYxBODY(const KYxBody& body)>;
KYxWorkReference FindGeometry(const KYxPart& part, const PkGePoint3d& point, VYxENTITY::Kind kind,
                              const GetShape& getShape = {}, const PkGeVector3d& away = {});
// The same of what is edited; where there is nothing, the step fails.
KYxWorkReference FindGeometry(const Application& application, const PkGePoint3d& point, VYxENTITY::Kind kind);
// Of the edited assembly's components too: then the path leads to the one that has it.
KYxWorkReference FindGeometry(const Application& application, const PkGePoint3d& point, VYxENTITY::Kind kind,
                              std::vector<TQuRef<KYxComponentInstance>>& path);
