// What every shader of the 3D world may use: the eye, the light, the air.
// World axes: x right, y up, z away.

layout(std140) uniform View {
    mat4 worldToClip;
    vec4 eye;          // position, seconds
    vec4 pictureSize;  // width, height, 1 / width, 1 / height
};

layout(std140) uniform Scene {
    vec4 sunDirection; // towards the sun
    vec4 sunColour;
    vec4 skyLight;     // ambient light from above, from the sides, from below
    vec4 sideLight;
    vec4 groundLight;
    vec4 fogColour;    // away from the sun; w: fog per metre
    vec4 fogSunColour; // towards the sun; w: clear metres before it begins
    vec4 mist;         // per metre, how fast it thins with height, how thick at most, clear metres
    vec4 wind;         // strength x, y, z, w of the scene
};

#ifdef VERTEX
in vec3 vertexPosition;
in vec3 vertexNormal;
in vec2 vertexUv;
in vec2 vertexExtra;
in vec4 vertexColour;
#ifdef INSTANCED
in mat4 instanceToWorld;
in vec4 instanceData;
#define meshToWorld instanceToWorld
#else
uniform mat4 toWorld;
#define meshToWorld toWorld
#endif
#endif

vec3 ambientLight(vec3 normal) {
    return normal.y > 0.0 ? mix(sideLight.rgb, skyLight.rgb, normal.y) : mix(sideLight.rgb, groundLight.rgb, -normal.y);
}

// Colour of the air between the eye and a point, and how much of it there is.
vec4 airTo(vec3 point) {
    vec3 way = point - eye.xyz;
    float far = length(way);
    float sunwards = max(dot(way / far, sunDirection.xyz), 0.0);
    sunwards *= sunwards; sunwards *= sunwards; sunwards *= sunwards;
    float fog = 1.0 - exp(-max(far - fogSunColour.w, 0.0) * fogColour.w);
    float low = (1.0 - exp(-max(far - mist.w, 0.0) * mist.x)) * exp(-max(point.y - 0.5, 0.0) * mist.y) * mist.z;
    return vec4(mix(fogColour.rgb, fogSunColour.rgb, sunwards), clamp(1.0 - (1.0 - fog) * (1.0 - low), 0.0, 1.0));
}
