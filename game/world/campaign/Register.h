#pragma once

namespace brakken {

void RegisterCampaign();
void RegisterMapMakers();

}  // namespace brakken
