#version 330
#pragma vertices toyCloseUp
// Soap film: clear in the middle, bright where it turns away, colour that drifts with the angle.
in vec4 placeAo;
in vec4 normalEmit;

uniform vec3 eye;
uniform vec3 sunWay;
uniform float time;

uniform vec4 _CenterColor = vec4(1.0, 1.0, 1.0, 0.0);      // where it faces the eye
uniform vec4 _EdgeColor = vec4(0.90, 0.976, 1.0, 1.0);     // where it turns away
uniform float _AnimationRange = 1.3;                       // how many colours lie between the two
uniform float _AnimationValue = 0.2;                       // how fast they drift
uniform float _Alpha = 1.0;

out vec4 finalColor;

void main()
{
    vec3 n = normalize(normalEmit.xyz);
    vec3 view = normalize(eye - placeAo.xyz);
    float turn = 1.0 - abs(dot(n, view));
    float edge = turn * turn * turn;
    vec3 drift = 0.5 + 0.5 * cos(6.283 * (turn * _AnimationRange + n.x * 0.25 + time * _AnimationValue) + vec3(0.0, 2.1, 4.2));
    vec4 film = mix(_CenterColor, _EdgeColor, edge);
    float glint = smoothstep(0.985, 0.993, dot(n, normalize(sunWay * vec3(1.5, 1.5, 1.0))));
    float alpha = max(_EdgeColor.a * (0.12 + 0.88 * edge), film.a) + glint * 0.85 * _EdgeColor.a;
    finalColor = vec4(mix(mix(film.rgb, drift, 0.22), vec3(1.0), glint), min(alpha * _Alpha, 1.0));
}
