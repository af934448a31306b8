# The programs look for their resources in a folder of that name beside them.
add_custom_target(resources)
