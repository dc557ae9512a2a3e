#version 330
in vec3 place;
in vec3 sunPlace;
in vec2 foot;

uniform sampler2D lightMap;
uniform sampler2D grain;
uniform sampler2DShadow sunDepth;
uniform vec3 sunWay;
uniform vec3 sunColor;
uniform vec3 skyColor;
uniform vec3 bounceColor;
uniform vec3 eye;

uniform vec4 _Color = vec4(0.655, 0.635, 0.706, 1.0);
uniform vec4 _Second = vec4(0.498, 0.651, 0.345, 1.0);   // moss, on what faces the sky
uniform float _Moss = 0.0;                               // how much of the stone it covers
uniform float _Depth = 0.0;                              // how dark a crack is

out vec4 finalColor;

void main()
{
    vec3 n = normalize(cross(dFdx(place), dFdy(place)));
    n *= sign(dot(n, eye - place));
    float blotches = texture(grain, place.xy * 0.21 + place.z * 0.13).b, fine = texture(grain, place.yx * 0.9).b;

    float grown = smoothstep(0.0, 0.05, blotches + 0.25 * fine - 0.75 + 0.5 * _Moss * n.z);
    vec3 paint = mix(_Color.rgb * (0.84 + 0.32 * blotches), _Second.rgb * (0.65 + 0.7 * fine), grown * step(0.01, _Moss));
    float ao = clamp(0.5 + 0.6 * place.z, 0.0, 1.0) * (1.0 - _Depth);
    float sun = texture(lightMap, foot).r * 1.25 * texture(sunDepth, sunPlace);
    vec3 color = paint * (mix(bounceColor, skyColor, n.z * 0.5 + 0.5) * ao + sunColor * max(dot(n, sunWay), 0.0) * sun * (1.0 - 0.5 * _Depth));
    finalColor = vec4(color, 1.0);
}
