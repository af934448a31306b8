// Runs in every description page. It speaks to the app by going to addresses that the app refuses to load.

// The list is joined with commas, so an address may not have any.
const appImageAddress = image => image.src.replaceAll(',', '%2C');
const appPageImages = () => Array.from(document.images).filter(image => /^https?:/.test(image.src));

function appGetAllPageImages() {
    return appPageImages().map(appImageAddress).join(',');
}

// A picture inside a link is that link.
addEventListener('click', ({target}) => {
    if (appPageImages().includes(target) && !target.closest('a[href]'))
        location.href = 'appimageclick:' + appImageAddress(target);
});

addEventListener('load', () => setTimeout(() => location.href = 'apploadok:'));
