#pragma once

namespace brakken {

void RegisterCampaign();
void RegisterMapMakers();
void RegisterUnderWay();

}  // namespace brakken
