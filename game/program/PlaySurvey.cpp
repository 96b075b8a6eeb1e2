// Play scripts find out what the picture of a scene costs, whoever draws it.
#include "engine/render/Camera.h"
#include "engine/render/Painter.h"
#include "engine/scene/Transform.h"
#include "game/program/PlayScript.h"
#include "game/program/PlayVerbs.h"

#include <algorithm>
#include <cstdio>
#include <stdexcept>

namespace brakken {

namespace {

struct Survey {
    int m_iPictures = 0;
    Rendering::Statistics m_Most;

    // The camera as it is, and from the other sides of whomever it follows.
    void LookAround(Camera& camera) {
        constexpr int kSides = 8;
        Transform& transform = camera.GetTransform();
        const Vec3 from = transform.Position(), middle = camera.m_vSubject.value_or(from);
        const Quat facing = transform.Rotation();
        for (int side = 0; side < kSides; ++side) {
            const Quat turn = AngleAxis(360.0f / kSides * static_cast<float>(side), Vec3(0, 1, 0));
            transform.SetPose(middle + turn * (from - middle), turn * facing);
            const Rendering::Statistics now = Painter::Count(camera);
            m_Most.m_iDrawCalls = std::max(m_Most.m_iDrawCalls, now.m_iDrawCalls);
            m_Most.m_iTriangles = std::max(m_Most.m_iTriangles, now.m_iTriangles);
            ++m_iPictures;
        }
        transform.SetPose(from, facing);
    }
};

}  // namespace

void RegisterPlaySurvey() {
    // survey SECONDS: the most calls and triangles that any picture would take, looking to all sides.
    PlayScript::AddVerb("survey", [survey = Survey()](const PlayScript::Words& words, float seconds) mutable {
        if (seconds == 0) survey = {};
        if (Camera* camera = Camera::Main()) survey.LookAround(*camera);
        if (seconds < PlayScript::Number(words, 0, 1)) return false;
        if (survey.m_iPictures == 0) throw std::runtime_error("nobody looks");
        std::printf("%d pictures: %d calls, %zu triangles\n", survey.m_iPictures, survey.m_Most.m_iDrawCalls,
                    survey.m_Most.m_iTriangles);
        return true;
    });
}

}  // namespace brakken
