// Geometry of the edited part by a point that lies on it.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "ky/Assembly/ComponentInstance.h"
#include "ky/WorkFeature/WorkReference.h"

class Application;
class Words;

PkGePoint3d ReadPoint3(Words& words);
KYxWorkReference FindGeometry(const Application& application, const PkGePoint3d& point, VYxENTITY::Kind kind);
// Of the edited assembly's components too: then the path leads to the one that has it.
KYxWorkReference FindGeometry(const Application& application, const PkGePoint3d& point, VYxENTITY::Kind kind,
                              std::vector<TQuRef<KYxComponentInstance>>& path);
