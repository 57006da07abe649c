/*
 * Takes the missing pictures one after another in a single routine and then quits the program. For
 * each, TakeAll loads the scene, prepares it, hangs a Shutter on the main camera and waits until
 * that has switched itself off, then unloads the scene. The Shutter's Enabled flag is the only
 * signal between the two, so it must change only after the file is written. Two of the pictures
 * share the menu scene and differ in the angler's character.
 */
using System.Collections;
using SkiaSharp;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// Takes the pictures of places that content/maps/pictures lacks, and ends the program. Delete one to have it taken anew.
/// </summary>
public sealed class PlacePhotographer : Component
{
    const int JpegQuality = 80;

    public static void Build(Scene scene) => scene.Add(new SceneObject("Photographer", new PlacePhotographer()));

    protected override void OnStart() => StartRoutine(TakeAll());

    static IEnumerator TakeAll()
    {
        LakePlaces.RegisterScenes(LakePlaces.All.Values);
        // The two prepended pictures come first, the menu scene's own before the woman's. The
        // sequence is lazy, so each file is looked for only when its turn comes.
        foreach (
            var picture in VeveduZoz
                .Instance.LakeLocations.Select(static location => location.LocationScene)
                .Prepend(MenuBackground.PictureOfWoman)
                .Prepend(MenuBackground.SceneName)
                .Where(static picture => !File.Exists(PlacePictures.FileOf(picture)))
        )
        {
            var isLocation = LakePlaces.All.ContainsKey(picture);
            var place = isLocation ? picture : MenuBackground.SceneName;
            // Set before the scene loads, so that it is built with the right angler. Without a
            // SaveGame the character is left alone and the picture is still taken.
            if (!isLocation && SaveGameExtensions.CurrentSaveGame is SaveGame save)
                save.GameData.Player.Character =
                    picture == MenuBackground.PictureOfWoman
                        ? PlayerData.PlayerCharacterType.HumanFemale
                        : PlayerData.PlayerCharacterType.HumanMale;
            // A location is loaded by request and its content marked as finished in OnLoaded; the
            // menu scene needs neither.
            yield return isLocation
                ? SceneLoadHelper.LoadAdditive(
                    new SceneRequest(place, LocationContentController.LoadedNotification)
                    {
                        OnLoaded = static content => ((LocationContentController)content).Content.FinishedLoading = true,
                    }
                )
                : Scenes.LoadAdditive(place);
            if (!isLocation)
            {
                // A fish in mid-leap would hang there, and the angler still changes clothes.
                foreach (var fish in Scenes.FindAll<LeapingFish>())
                    fish.Object.Destroy();
                yield return Wait.Seconds(1);
            }
            // Looked up anew for each picture, since each comes with a freshly loaded scene.
            var camera = Camera.Main!;
            // The picture leaves out the empty boat, and has the horizon near the middle.
            if (isLocation)
            {
                Scenes.FindAll<LocationContent>().First().Boat.Active = false;
                camera.Transform.Rotation *= Maths.Euler(-11, 0, 0);
            }
            var shutter = camera.Object.Add(new Shutter(PlacePictures.FileOf(picture)));
            // The shutter works only when the camera draws, so the scene has to stay loaded until
            // then.
            while (shutter.Enabled)
                yield return null;
            Scenes.Unload(place);
            yield return null;
        }
        // Reached at once when no picture is missing.
        App.Quit();
    }

    /// <summary>Saves the camera's finished picture once.</summary>
    sealed class Shutter(string file) : CameraEffect
    {
        /// <summary>
        /// The highest order there is, so that other effects are already in the picture.
        /// </summary>
        public override int Order => int.MaxValue;
        /// <summary>
        /// The picture is only read here, not altered.
        /// </summary>
        protected override bool ChangesPicture => true;

        protected override void ChangePicture(View view, RenderTarget picture)
        {
            // Four bytes a pixel; as the type is opaque, the alpha that the GPU left has no
            // effect.
            using var image = SKImage.FromPixelCopy(
                new SKImageInfo(picture.Width, picture.Height, SKColorType.Rgba8888, SKAlphaType.Opaque),
                picture.ReadPixels()
            );
            // Has the size of the saved file, whatever the size of the window. Turning over about
            // half the height sends y to Height - y, so the image still fills it exactly.
            using var surface = SKSurface.Create(new SKImageInfo(PlacePictures.Width, PlacePictures.Height));
            // The GPU's rows run from the bottom up.
            surface.Canvas.Scale(1, -1, 0, PlacePictures.Height / 2f);
            surface.Canvas.DrawImage(
                image,
                SKRect.Create(PlacePictures.Width, PlacePictures.Height),
                new SKSamplingOptions(SKCubicResampler.Mitchell)
            );
            using var scaled = surface.Snapshot();
            using var jpeg = scaled.Encode(SKEncodedImageFormat.Jpeg, JpegQuality);
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllBytes(file, jpeg.ToArray());
            // Comes last, because it ends the wait in TakeAll, and it also keeps the next frame
            // from being saved.
            Enabled = false;
        }
    }
}
